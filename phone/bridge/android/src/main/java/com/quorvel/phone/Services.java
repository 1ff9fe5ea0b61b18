package com.quorvel.phone;

import android.app.Activity;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import java.util.HashMap;
import java.util.Iterator;
import java.util.Map;
import org.json.JSONObject;

/** The vendors' services that the school's settings name. Each is made when it is first needed. */
final class Services {

    private final Activity activity;
    private final JSONObject settings;
    private final Map<String, PhoneService> started = new HashMap<>();

    Services(Activity activity, JSONObject settings) {
        this.activity = activity;
        this.settings = settings == null ? new JSONObject() : settings;
    }

    JSArray names() {
        JSArray names = new JSArray();
        for (Iterator<String> keys = settings.keys(); keys.hasNext(); ) {
            String name = keys.next();
            if (className(name) != null) names.put(name);
        }
        return names;
    }

    /** Null when this app has no such service, or none that can be made. */
    PhoneService get(String name) {
        PhoneService service = started.get(name);
        if (service != null || className(name) == null) return service;
        try {
            service = Class.forName(className(name)).asSubclass(PhoneService.class).getDeclaredConstructor().newInstance();
            service.start(activity, JSObject.fromJSONObject(settings.getJSONObject(name)));
        } catch (Exception | LinkageError error) {
            return null;
        }
        started.put(name, service);
        return service;
    }

    private String className(String name) {
        JSONObject service = settings.optJSONObject(name);
        return service == null ? null : service.optString("android", null);
    }
}
