import AVFoundation
import Capacitor
import Photos
import UIKit
import WebKit

/// What the app needs of an iPhone beyond the plugins that others keep.
@objc(PhonePlugin)
public class PhonePlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhonePlugin"
    public let jsName = "Phone"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "permission", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "openSettings", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "savePicture", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "send", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "download", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "services", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "callService", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "loadAdvert", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "whenAdvertCloses", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "openWebPage", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "forgetWebPages", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "placeOverlay", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "removeOverlay", returnType: CAPPluginReturnPromise)
    ]

    private lazy var vendors = Services(getConfig().getObject("services") ?? [:])

    override public func load() {
        // The app's pages are entries of the web view's history.
        webView?.allowsBackForwardNavigationGestures = true
    }

    // MARK: - The phone

    @objc func permission(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            switch call.getString("name") {
            case "camera": call.resolve(["state": AVCaptureDevice.authorizationStatus(for: .video).state])
            case "microphone": call.resolve(["state": AVCaptureDevice.authorizationStatus(for: .audio).state])
            default: call.reject("unknown permission")
            }
        }
    }

    @objc func openSettings(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            UIApplication.shared.open(URL(string: UIApplication.openSettingsURLString)!, options: [:]) { isOpen in
                if isOpen { call.resolve() } else { call.reject("无法打开手机的设置") }
            }
        }
    }

    @objc func savePicture(_ call: CAPPluginCall) {
        guard let picture = Data(base64Encoded: call.getString("data", "")) else {
            call.reject("图片保存失败")
            return
        }
        PHPhotoLibrary.requestAuthorization(for: .addOnly) { status in
            guard status == .authorized || status == .limited else {
                call.reject("请在手机的设置中允许保存图片", "DENIED")
                return
            }
            PHPhotoLibrary.shared().performChanges {
                PHAssetCreationRequest.forAsset().addResource(with: .photo, data: picture, options: nil)
            } completionHandler: { isSaved, error in
                if isSaved { call.resolve() } else { call.reject("图片保存失败", nil, error) }
            }
        }
    }

    // MARK: - Servers

    @objc func send(_ call: CAPPluginCall) {
        guard let address = URL(string: call.getString("url", "")) else {
            call.reject("地址无效")
            return
        }
        var request = URLRequest(url: address)
        request.httpMethod = call.getString("method")
        for (name, value) in call.getObject("headers", [:]) {
            request.setValue(value as? String, forHTTPHeaderField: name)
        }
        let finish = { @Sendable (text: Data?, answer: URLResponse?, error: Error?) in
            guard let text, let answer = answer as? HTTPURLResponse else {
                call.reject("服务器没有回答", nil, error)
                return
            }
            call.resolve(["status": answer.statusCode, "text": String(decoding: text, as: UTF8.self)])
        }
        if let file = call.getString("file").flatMap(URL.init(string:)) {
            // Nothing arrives until a whole film has been sent. How long that may take is the page's to say.
            request.timeoutInterval = 86_400
            URLSession.shared.uploadTask(with: request, fromFile: file, completionHandler: finish).resume()
        } else {
            request.httpBody = Data(call.getString("text", "").utf8)
            URLSession.shared.dataTask(with: request, completionHandler: finish).resume()
        }
    }

    @objc func download(_ call: CAPPluginCall) {
        guard let address = URL(string: call.getString("url", "")) else {
            call.reject("地址无效")
            return
        }
        let file = URL.cachesDirectory.appendingPathComponent(call.getString("path", ""))
        let finish = { @Sendable (arrived: URL?, answer: URLResponse?, error: Error?) in
            guard let arrived, let answer = answer as? HTTPURLResponse else {
                call.reject("服务器没有回答", nil, error)
                return
            }
            // The phone removes what has arrived as soon as this ends.
            let files = FileManager.default
            try? files.createDirectory(at: file.deletingLastPathComponent(), withIntermediateDirectories: true)
            let isKept = answer.statusCode == 200 && (try? files.moveItem(at: arrived, to: file)) != nil
            if isKept { call.resolve(["file": file.absoluteString]) } else { call.resolve([:]) }
        }
        URLSession.shared.downloadTask(with: address, completionHandler: finish).resume()
    }

    // MARK: - Services of vendors

    @objc func services(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            call.resolve(["names": self.vendors.names])
        }
    }

    @objc func callService(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            guard let service = self.service(call.getString("service", "")) else {
                call.unavailable()
                return
            }
            let answer = PhoneAnswer { outcome in
                switch outcome {
                case .done(let value?): call.resolve(["value": value])
                case .done(nil): call.resolve()
                case .cancelled: call.reject("已取消", "CANCELLED")
                case .unsure: call.reject("结果待确认", "UNSURE")
                case .failed(let message): call.reject(message)
                }
            }
            service.call(call.getString("method", ""), args: call.getArray("args", []), answer: answer)
        }
    }

    private func service(_ name: String) -> PhoneService? {
        bridge?.viewController.flatMap { vendors.find(name, for: $0) }
    }

    // MARK: - What lies over the pages

    @objc func loadAdvert(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            guard let page = self.webView, let service = self.service("adverts") as? AdvertService else {
                call.unavailable()
                return
            }
            let advert = PageAdvert(frame: CGRect(x: 0, y: 0, width: call.getDouble("width", 0), height: 0))
            advert.isHidden = true
            advert.loading = call
            page.addSubview(advert)
            service.show(call.getString("unitId", ""), in: advert, events: advert)
        }
    }

    @objc func whenAdvertCloses(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            if let advert = self.overlay(call) as? PageAdvert { advert.closing = call } else { call.resolve() }
        }
    }

    @objc func openWebPage(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            guard let page = self.webView, let address = URL(string: call.getString("url", "")) else {
                call.reject("地址无效")
                return
            }
            let outside = OutsidePage(address, player: URL(string: call.getString("player", "")), over: page)
            page.addSubview(outside)
            call.resolve(["id": outside.id])
        }
    }

    @objc func forgetWebPages(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            let kinds = WKWebsiteDataStore.allWebsiteDataTypes()
            WKWebsiteDataStore.default().removeData(ofTypes: kinds, modifiedSince: .distantPast) {
                // Capacitor keeps copies here, and would put them back.
                HTTPCookieStorage.shared.removeCookies(since: .distantPast)
                call.resolve()
            }
        }
    }

    @objc func placeOverlay(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            let place = call.getObject("place").flatMap { CGRect($0) }
            if let place { self.overlay(call)?.frame = place }
            self.overlay(call)?.isHidden = place == nil
            call.resolve()
        }
    }

    @objc func removeOverlay(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            self.overlay(call)?.removeFromSuperview()
            call.resolve()
        }
    }

    /// The bridge calls this whenever the web view loads anew, and then nobody is left to remove them.
    override public func removeAllListeners(_ call: CAPPluginCall) {
        super.removeAllListeners(call)
        DispatchQueue.main.async {
            self.overlays.forEach { $0.removeFromSuperview() }
        }
    }

    private var overlays: [Overlay] {
        webView?.subviews.compactMap { $0 as? Overlay } ?? []
    }

    private func overlay(_ call: CAPPluginCall) -> Overlay? {
        overlays.first { $0.id == call.getString("id") }
    }
}

private extension AVAuthorizationStatus {
    var state: String {
        switch self {
        case .authorized: return "authorized"
        case .notDetermined: return "undetermined"
        default: return "denied"
        }
    }
}

private extension CGRect {
    init?(_ place: JSObject) {
        guard let x = place["x"] as? Double, let y = place["y"] as? Double,
              let width = place["width"] as? Double, let height = place["height"] as? Double else { return nil }
        self.init(x: x, y: y, width: width, height: height)
    }
}
