package com.quorvel.phone;

import android.Manifest;
import android.app.Activity;
import android.content.Context;
import android.content.SharedPreferences;
import android.content.pm.PackageManager;
import java.util.Map;

/**
 * What the user lets this app do. Most of it is asked for by the web view, which keeps no record. Android itself doesn't
 * tell what was refused for good from what nobody has been asked for; but after a first refusal it says that it would
 * ask once more, and that is remembered here.
 */
final class Permissions {

    private static final Map<String, String> NAMES = Map.of(
        "camera",
        Manifest.permission.CAMERA,
        // Whoever lets the app know roughly where the phone is has allowed it.
        "location",
        Manifest.permission.ACCESS_COARSE_LOCATION,
        "microphone",
        Manifest.permission.RECORD_AUDIO
    );

    private final Activity activity;
    private final SharedPreferences refused;

    Permissions(Activity activity) {
        this.activity = activity;
        refused = activity.getSharedPreferences("refused_permissions", Context.MODE_PRIVATE);
    }

    String state(String name) {
        String permission = NAMES.get(name);
        if (activity.checkSelfPermission(permission) == PackageManager.PERMISSION_GRANTED) {
            refused.edit().remove(permission).apply();
            return "authorized";
        }
        if (activity.shouldShowRequestPermissionRationale(permission)) {
            refused.edit().putBoolean(permission, true).apply();
            return "undetermined";
        }
        return refused.contains(permission) ? "denied" : "undetermined";
    }

    /** To be called whenever the app is in front again, as it is after each question of the phone's. */
    void noteRefusals() {
        for (String name : NAMES.keySet()) state(name);
    }
}
