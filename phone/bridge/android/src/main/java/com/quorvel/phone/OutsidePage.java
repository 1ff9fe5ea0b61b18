package com.quorvel.phone;

import android.annotation.SuppressLint;
import android.net.Uri;
import android.os.Handler;
import android.os.Looper;
import android.webkit.URLUtil;
import android.webkit.WebResourceRequest;
import android.webkit.WebSettings;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import com.getcapacitor.Bridge;

/** A page of another server. In a web view of its own it keeps its cookies, and can't reach what the app may do. */
@SuppressLint("ViewConstructor")
final class OutsidePage extends WebView {

    @SuppressLint("SetJavaScriptEnabled")
    OutsidePage(Bridge bridge, String address, String player) {
        super(bridge.getContext());
        WebSettings settings = getSettings();
        settings.setJavaScriptEnabled(true);
        settings.setDomStorageEnabled(true);
        settings.setMediaPlaybackRequiresUserGesture(false);
        setWebChromeClient(new OutsideWishes(bridge.getWebView().getWebChromeClient(), player));
        setWebViewClient(
            new WebViewClient() {
                /** Links to other apps, such as chats and payments. */
                @Override
                public boolean shouldOverrideUrlLoading(WebView page, WebResourceRequest request) {
                    Uri link = request.getUrl();
                    return !URLUtil.isNetworkUrl(link.toString()) && bridge.launchIntent(link);
                }
            }
        );
        setDownloadListener((file, agent, disposition, type, length) -> bridge.launchIntent(Uri.parse(file)));
        loadUrl(address);
    }

    /** Nothing of it goes on when the app's page is left. */
    @Override
    protected void onDetachedFromWindow() {
        super.onDetachedFromWindow();
        // The phone is still taking it away.
        new Handler(Looper.getMainLooper()).post(this::destroy);
    }
}
