package com.quorvel.phone;

import android.Manifest;
import android.app.Dialog;
import android.content.pm.ActivityInfo;
import android.content.pm.PackageManager;
import android.os.Build;
import android.view.View;
import android.view.Window;
import android.view.WindowManager.LayoutParams;
import android.webkit.GeolocationPermissions;
import android.webkit.WebView;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;
import androidx.core.view.WindowInsetsControllerCompat;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeWebChromeClient;

/**
 * Shows players in full screen, which Capacitor ends at once. Whatever else pages ask the phone for is left to it. In a
 * window of its own, a player leaves nothing to put back in that of the app.
 */
final class FullScreen extends BridgeWebChromeClient {

    /** Players in frames don't tell their shape. Most are wide. */
    private static final String IS_WIDE = """
        (() => {
            const player = document.fullscreenElement;
            return player && !(player.videoHeight >= player.videoWidth);
        })()
        """;

    private final Bridge bridge;
    private Dialog screen;

    FullScreen(Bridge bridge) {
        super(bridge);
        this.bridge = bridge;
    }

    /** Capacitor would ask whoever tells only roughly where the phone is for more, again and again. */
    @Override
    public void onGeolocationPermissionsShowPrompt(String origin, GeolocationPermissions.Callback callback) {
        int rough = bridge.getContext().checkSelfPermission(Manifest.permission.ACCESS_COARSE_LOCATION);
        if (rough == PackageManager.PERMISSION_GRANTED) callback.invoke(origin, true, false);
        else super.onGeolocationPermissionsShowPrompt(origin, callback);
    }

    @Override
    public void onShowCustomView(View player, CustomViewCallback callback) {
        screen = new Dialog(bridge.getActivity(), android.R.style.Theme_Black_NoTitleBar_Fullscreen);
        screen.setContentView(player);
        // By the back key.
        screen.setOnCancelListener((dialog) -> callback.onCustomViewHidden());
        fill(screen.getWindow());
        screen.show();
        turn(player);
    }

    /** The player's own button, the back key and leaving the page all end here. */
    @Override
    public void onHideCustomView() {
        if (screen == null) return;
        screen.dismiss();
        screen = null;
        bridge.getActivity().setRequestedOrientation(ActivityInfo.SCREEN_ORIENTATION_UNSPECIFIED);
    }

    private static void fill(Window window) {
        WindowInsetsControllerCompat bars = WindowCompat.getInsetsController(window, window.getDecorView());
        bars.setSystemBarsBehavior(WindowInsetsControllerCompat.BEHAVIOR_SHOW_TRANSIENT_BARS_BY_SWIPE);
        bars.hide(WindowInsetsCompat.Type.systemBars());
        // Otherwise the page would be seen beside the camera.
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.P) {
            window.getAttributes().layoutInDisplayCutoutMode = LayoutParams.LAYOUT_IN_DISPLAY_CUTOUT_MODE_SHORT_EDGES;
        }
    }

    /** Many phones are kept from turning by themselves. */
    private void turn(View player) {
        // Only the touch tells which of the app's web views it belongs to.
        View touched = bridge.getActivity().getCurrentFocus();
        WebView page = touched instanceof WebView outside ? outside : bridge.getWebView();
        page.evaluateJavascript(IS_WIDE, (isWide) -> {
            if (screen == null) return;
            // The page itself is told a little later than the phone.
            if (isWide.equals("null")) player.postDelayed(() -> turn(player), 100);
            else if (isWide.equals("true")) {
                bridge.getActivity().setRequestedOrientation(ActivityInfo.SCREEN_ORIENTATION_SENSOR_LANDSCAPE);
            }
        });
    }
}
