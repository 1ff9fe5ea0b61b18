package com.quorvel.phone;

import android.Manifest;
import android.content.ActivityNotFoundException;
import android.content.Intent;
import android.net.Uri;
import android.os.Build;
import android.provider.Settings;
import android.util.Base64;
import android.webkit.CookieManager;
import android.webkit.WebStorage;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import java.io.File;
import java.io.IOException;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;

@CapacitorPlugin(
    name = "Phone",
    permissions = @Permission(alias = PhonePlugin.ALBUM, strings = Manifest.permission.WRITE_EXTERNAL_STORAGE)
)
public class PhonePlugin extends Plugin {

    static final String ALBUM = "album";

    /** What is asked while the app is being left is still to arrive, so nothing ends them. */
    private final ExecutorService requests = Executors.newCachedThreadPool();

    private Permissions permissions;
    private Services services;
    private Overlays overlays;
    private FullScreen fullScreen;

    @Override
    public void load() {
        // The pages keep clear of the phone's bars themselves. Only newer phones count on that.
        EdgeToEdge.enable(getActivity());
        permissions = new Permissions(getActivity());
        services = new Services(getActivity(), getConfig().getObject("services"));
        // It asks for permissions, which must be prepared before the app is seen.
        fullScreen = new FullScreen(getBridge());
    }

    @Override
    protected void handleOnStart() {
        // Not in `load`: what the web view is given so early is dropped.
        if (overlays != null) return;
        overlays = new Overlays(getBridge());
        getBridge().getWebView().setWebChromeClient(fullScreen);
    }

    @Override
    protected void handleOnResume() {
        permissions.noteRefusals();
    }

    @Override
    protected void handleOnDestroy() {
        fullScreen.onHideCustomView();
    }

    @PluginMethod
    public void permission(PluginCall call) {
        call.resolve(new JSObject().put("state", permissions.state(call.getString("name"))));
    }

    @PluginMethod
    public void openSettings(PluginCall call) {
        Uri app = Uri.fromParts("package", getAppId(), null);
        try {
            getActivity().startActivity(new Intent(Settings.ACTION_APPLICATION_DETAILS_SETTINGS, app));
            call.resolve();
        } catch (ActivityNotFoundException error) {
            call.reject("无法打开手机的设置");
        }
    }

    @PluginMethod
    public void savePicture(PluginCall call) {
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q || isAlbumOpen()) addToAlbum(call);
        else requestPermissionForAlias(ALBUM, call, "onAlbumAnswer");
    }

    @PermissionCallback
    private void onAlbumAnswer(PluginCall call) {
        // The phone may have ended the app behind its question.
        if (call == null) return;
        if (isAlbumOpen()) execute(() -> addToAlbum(call));
        else call.reject("请在手机的设置中允许保存图片", "DENIED");
    }

    private boolean isAlbumOpen() {
        return getPermissionState(ALBUM) == PermissionState.GRANTED;
    }

    private void addToAlbum(PluginCall call) {
        try {
            new Album(getContext().getContentResolver()).add(Base64.decode(call.getString("data", ""), Base64.DEFAULT));
            call.resolve();
        } catch (IOException | RuntimeException error) {
            call.reject("图片保存失败");
        }
    }

    @PluginMethod
    public void send(PluginCall call) {
        requests.execute(() -> {
            try {
                JSObject headers = call.getObject("headers", new JSObject());
                Request request = new Request(call.getString("url"), call.getString("method"), headers);
                String file = call.getString("file");
                if (file == null) call.resolve(request.send(call.getString("text", "")));
                else call.resolve(request.send(new File(Uri.parse(file).getPath())));
            } catch (IOException | RuntimeException error) {
                call.reject("服务器没有回答", error.getClass().getSimpleName());
            }
        });
    }

    @PluginMethod
    public void download(PluginCall call) {
        requests.execute(() -> {
            try {
                File file = new File(getContext().getCacheDir(), call.getString("path"));
                JSObject answer = new JSObject();
                boolean isWhole = new Request(call.getString("url"), "GET", new JSObject()).download(file);
                if (isWhole) answer.put("file", Uri.fromFile(file).toString());
                call.resolve(answer);
            } catch (IOException | RuntimeException error) {
                call.reject("服务器没有回答", error.getClass().getSimpleName());
            }
        });
    }

    @PluginMethod
    public void services(PluginCall call) {
        call.resolve(new JSObject().put("names", services.names()));
    }

    @PluginMethod
    public void callService(PluginCall call) {
        onMainThread(() -> {
            PhoneService service = services.find(call.getString("service"));
            if (service == null) {
                call.unavailable();
                return;
            }
            PageAnswer answer = new PageAnswer(call);
            try {
                service.call(call.getString("method"), call.getArray("args", new JSArray()), answer);
            } catch (RuntimeException | LinkageError error) {
                answer.failed("此功能出错了");
            }
        });
    }

    @PluginMethod
    public void loadAdvert(PluginCall call) {
        onMainThread(() -> {
            PhoneService service = services.find("adverts");
            if (service instanceof AdvertService advertising) {
                overlays.load((place, events) -> advertising.show(call.getString("unitId"), place, events), call);
            } else call.unavailable();
        });
    }

    @PluginMethod
    public void openWebPage(PluginCall call) {
        onMainThread(() ->
            overlays.load(
                (place, events) -> {
                    place.addView(new OutsidePage(getBridge(), call.getString("url", ""), call.getString("player", "")));
                    events.loaded(0);
                },
                call
            )
        );
    }

    @PluginMethod
    public void forgetWebPages(PluginCall call) {
        onMainThread(() -> {
            WebStorage.getInstance().deleteAllData();
            CookieManager cookies = CookieManager.getInstance();
            cookies.removeAllCookies((wereAny) -> {
                // Otherwise they would be back if the app ended now.
                cookies.flush();
                call.resolve();
            });
        });
    }

    @PluginMethod
    public void placeOverlay(PluginCall call) {
        onMainThread(() -> {
            overlays.place(call.getString("id"), call.getObject("place"));
            call.resolve();
        });
    }

    @PluginMethod
    public void whenAdvertCloses(PluginCall call) {
        onMainThread(() -> overlays.whenClosed(call.getString("id"), call));
    }

    @PluginMethod
    public void removeOverlay(PluginCall call) {
        onMainThread(() -> {
            overlays.remove(call.getString("id"));
            call.resolve();
        });
    }

    /** Nobody waits for what comes after the app's screen is gone. */
    private void onMainThread(Runnable task) {
        getBridge().executeOnMainThread(() -> {
            if (!getActivity().isDestroyed()) task.run();
        });
    }
}
