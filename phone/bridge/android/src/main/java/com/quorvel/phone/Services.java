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

    /** Those whose classes are part of this app. */
    JSArray names() {
        JSArray names = new JSArray();
        for (Iterator<String> keys = settings.keys(); keys.hasNext(); ) {
            String name = keys.next();
            if (wrapper(name) != null) names.put(name);
        }
        return names;
    }

    /** Null when this app has no such service, or it can't start. */
    PhoneService find(String name) {
        if (started.containsKey(name)) return started.get(name);
        Class<? extends PhoneService> wrapper = wrapper(name);
        if (wrapper == null) return null;
        try {
            PhoneService service = wrapper.getDeclaredConstructor().newInstance();
            service.start(activity, JSObject.fromJSONObject(settings.getJSONObject(name)));
            started.put(name, service);
            return service;
        } catch (Exception | LinkageError error) {
            return null;
        }
    }

    private Class<? extends PhoneService> wrapper(String name) {
        JSONObject service = settings.optJSONObject(name);
        if (service == null) return null;
        try {
            // Only found, not yet set to work.
            Class<?> found = Class.forName(service.optString("android"), false, getClass().getClassLoader());
            return found.asSubclass(PhoneService.class);
        } catch (ClassNotFoundException | ClassCastException | LinkageError error) {
            return null;
        }
    }
}
