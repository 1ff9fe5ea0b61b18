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
import java.util.function.BiConsumer;

/** What lies over the web view, where the page keeps room for it. All of this happens on the main thread. */
final class Overlays extends WebViewListener {

    private final Bridge bridge;
    private final Map<String, Overlay> overlays = new HashMap<>();
    private int count;

    Overlays(Bridge bridge) {
        this.bridge = bridge;
        bridge.addWebViewListener(this);
    }

    /** A page that is loaded anew knows nothing of those before it. */
    @Override
    public void onPageStarted(WebView webView) {
        for (String id : new ArrayList<>(overlays.keySet())) remove(id);
    }

    /** `content` draws into the place and tells of it as an advert does. */
    void load(BiConsumer<ViewGroup, AdvertEvents> content, PluginCall call) {
        Overlay overlay = new Overlay(String.valueOf(++count), call);
        overlays.put(overlay.id, overlay);
        page().addView(overlay.view, pixels(call.getDouble("width", 0.0)), ViewGroup.LayoutParams.WRAP_CONTENT);
        try {
            content.accept(overlay.view, overlay);
        } catch (RuntimeException | LinkageError error) {
            overlay.failed("广告加载失败");
        }
    }

    /** Without a place it is hidden. */
    void place(String id, JSObject place) {
        Overlay overlay = overlays.get(id);
        if (overlay == null) return;
        overlay.view.setVisibility(place == null ? View.INVISIBLE : View.VISIBLE);
        if (place == null) return;
        ViewGroup.LayoutParams size = overlay.view.getLayoutParams();
        size.width = pixels(place.optDouble("width"));
        size.height = pixels(place.optDouble("height"));
        overlay.view.setLayoutParams(size);
        overlay.view.setX(bridge.getWebView().getX() + pixels(place.optDouble("x")));
        overlay.view.setY(bridge.getWebView().getY() + pixels(place.optDouble("y")));
    }

    void whenClosed(String id, PluginCall call) {
        Overlay overlay = overlays.get(id);
        if (overlay == null) call.resolve();
        else overlay.closing = call;
    }

    void remove(String id) {
        Overlay overlay = overlays.remove(id);
        if (overlay == null) return;
        page().removeView(overlay.view);
        if (overlay.closing != null) overlay.closing.resolve();
    }

    private ViewGroup page() {
        return (ViewGroup) bridge.getWebView().getParent();
    }

    private int pixels(double cssPixels) {
        return (int) Math.round(cssPixels * bridge.getContext().getResources().getDisplayMetrics().density);
    }

    private final class Overlay implements AdvertEvents {

        private final String id;
        private final FrameLayout view = new FrameLayout(bridge.getContext());
        private PluginCall loading;
        private PluginCall closing;

        private Overlay(String id, PluginCall loading) {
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
