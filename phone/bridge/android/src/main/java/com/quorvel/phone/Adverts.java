package com.quorvel.phone;

import android.view.View;
import android.view.ViewGroup;
import android.webkit.WebView;
import android.widget.FrameLayout;
import com.getcapacitor.Bridge;
import com.getcapacitor.JSObject;
import com.getcapacitor.PluginCall;
import com.getcapacitor.WebViewListener;
import java.util.ArrayList;
import java.util.HashMap;
import java.util.Map;

/** Adverts lie over the web view, where the page keeps room for them. All of this happens on the main thread. */
final class Adverts extends WebViewListener {

    private final Bridge bridge;
    private final Map<String, Advert> adverts = new HashMap<>();
    private int count;

    Adverts(Bridge bridge) {
        this.bridge = bridge;
        bridge.addWebViewListener(this);
    }

    /** A page that is loaded anew knows nothing of the adverts before it. */
    @Override
    public void onPageStarted(WebView webView) {
        for (String id : new ArrayList<>(adverts.keySet())) remove(id);
    }

    void load(AdvertService service, PluginCall call) {
        Advert advert = new Advert(String.valueOf(++count), call);
        adverts.put(advert.id, advert);
        page().addView(advert.view, pixels(call.getDouble("width", 0.0)), ViewGroup.LayoutParams.WRAP_CONTENT);
        try {
            service.show(call.getString("unitId"), advert.view, advert);
        } catch (RuntimeException | LinkageError error) {
            advert.failed("广告加载失败");
        }
    }

    /** Without a place it is hidden. */
    void place(String id, JSObject place) {
        Advert advert = adverts.get(id);
        if (advert == null) return;
        advert.view.setVisibility(place == null ? View.INVISIBLE : View.VISIBLE);
        if (place == null) return;
        ViewGroup.LayoutParams size = advert.view.getLayoutParams();
        size.width = pixels(place.optDouble("width"));
        size.height = pixels(place.optDouble("height"));
        advert.view.setLayoutParams(size);
        advert.view.setX(bridge.getWebView().getX() + pixels(place.optDouble("x")));
        advert.view.setY(bridge.getWebView().getY() + pixels(place.optDouble("y")));
    }

    void whenClosed(String id, PluginCall call) {
        Advert advert = adverts.get(id);
        if (advert == null) call.resolve();
        else advert.closing = call;
    }

    void remove(String id) {
        Advert advert = adverts.remove(id);
        if (advert == null) return;
        page().removeView(advert.view);
        if (advert.closing != null) advert.closing.resolve();
    }

    private ViewGroup page() {
        return (ViewGroup) bridge.getWebView().getParent();
    }

    private int pixels(double cssPixels) {
        return (int) Math.round(cssPixels * bridge.getContext().getResources().getDisplayMetrics().density);
    }

    private final class Advert implements AdvertEvents {

        private final String id;
        private final FrameLayout view = new FrameLayout(bridge.getContext());
        private PluginCall loading;
        private PluginCall closing;

        private Advert(String id, PluginCall loading) {
            this.id = id;
            this.loading = loading;
            view.setVisibility(View.INVISIBLE);
        }

        @Override
        public void loaded(float heightInDp) {
            bridge.getActivity().runOnUiThread(() -> {
                if (loading == null) return;
                loading.resolve(new JSObject().put("id", id).put("height", heightInDp));
                loading = null;
            });
        }

        @Override
        public void failed(String message) {
            bridge.getActivity().runOnUiThread(() -> {
                // Adverts may renew themselves. When that fails, the one before stays.
                if (loading == null) return;
                loading.reject(message);
                loading = null;
                remove(id);
            });
        }

        @Override
        public void closed() {
            bridge.getActivity().runOnUiThread(() -> remove(id));
        }
    }
}
