package com.quorvel.phone;

import android.net.Uri;
import android.view.View;
import android.webkit.ConsoleMessage;
import android.webkit.GeolocationPermissions;
import android.webkit.PermissionRequest;
import android.webkit.ValueCallback;
import android.webkit.WebChromeClient;
import android.webkit.WebView;
import java.util.Arrays;

/** What an outside page asks the phone for. The app's own client would grant it all that the app has, without a word. */
final class OutsideWishes extends WebChromeClient {

    /** It plays protected films, and neither sees nor hears anything. */
    private static final String[] HARMLESS = { PermissionRequest.RESOURCE_PROTECTED_MEDIA_ID };

    private final WebChromeClient app;
    private final String player;

    OutsideWishes(WebChromeClient app, String player) {
        this.app = app;
        this.player = player;
    }

    /** Whoever asks counts, not what was opened: a link may have led anywhere since. */
    @Override
    public void onPermissionRequest(PermissionRequest request) {
        Uri origin = request.getOrigin();
        boolean isPlayer = player.equals(origin.getScheme() + "://" + origin.getEncodedAuthority());
        if (isPlayer || Arrays.equals(request.getResources(), HARMLESS)) app.onPermissionRequest(request);
        else request.deny();
    }

    @Override
    public void onGeolocationPermissionsShowPrompt(String origin, GeolocationPermissions.Callback callback) {
        callback.invoke(origin, false, false);
    }

    @Override
    public boolean onShowFileChooser(WebView page, ValueCallback<Uri[]> callback, FileChooserParams wanted) {
        return app.onShowFileChooser(page, callback, wanted);
    }

    @Override
    public void onShowCustomView(View view, CustomViewCallback callback) {
        app.onShowCustomView(view, callback);
    }

    @Override
    public void onHideCustomView() {
        app.onHideCustomView();
    }

    /** The phone's log would name the page's address, and the student's token with it. */
    @Override
    public boolean onConsoleMessage(ConsoleMessage message) {
        return true;
    }
}
