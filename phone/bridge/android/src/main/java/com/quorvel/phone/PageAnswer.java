package com.quorvel.phone;

import com.getcapacitor.JSObject;
import com.getcapacitor.PluginCall;
import java.util.concurrent.atomic.AtomicReference;
import org.json.JSONObject;

/** Passes the answer of a service on to the page that has called it. */
final class PageAnswer implements PhoneService.Answer {

    private final AtomicReference<PluginCall> call;

    PageAnswer(PluginCall call) {
        this.call = new AtomicReference<>(call);
    }

    @Override
    public void done(Object value) {
        PluginCall open = call.getAndSet(null);
        if (open == null) return;
        JSObject answer = new JSObject();
        if (value != null) answer.put("value", JSONObject.wrap(value));
        open.resolve(answer);
    }

    @Override
    public void cancelled() {
        reject("已取消", "CANCELLED");
    }

    @Override
    public void unsure() {
        reject("结果待确认", "UNSURE");
    }

    @Override
    public void failed(String message) {
        reject(message, null);
    }

    private void reject(String message, String code) {
        PluginCall open = call.getAndSet(null);
        if (open != null) open.reject(message, code);
    }
}
