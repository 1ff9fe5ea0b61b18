import WebKit

/// What an outside page asks the phone for. The app's own delegate would grant it camera and microphone without a word.
/// Before it is told the phone's place, iPhones ask by themselves.
final class OutsideWishes: NSObject {
    private let app: NSObjectProtocol?
    private let player: URL?

    init(app: NSObjectProtocol?, player: URL?) {
        self.app = app
        self.player = player
        super.init()
    }

    // The rest is left to the app's delegate, which shows questions and opens new windows in the phone's browser.

    override func responds(to selector: Selector!) -> Bool {
        super.responds(to: selector) || app?.responds(to: selector) == true
    }

    override func forwardingTarget(for selector: Selector!) -> Any? {
        app
    }
}

extension OutsideWishes: WKUIDelegate {
    /// Whoever asks counts, not what was opened: a link may have led anywhere since.
    @objc(webView:requestMediaCapturePermissionForOrigin:initiatedByFrame:type:decisionHandler:)
    func webView(
        _ webView: WKWebView,
        requestMediaCapturePermissionFor origin: WKSecurityOrigin,
        initiatedByFrame frame: WKFrameInfo,
        type: WKMediaCaptureType,
        decisionHandler: @escaping (WKPermissionDecision) -> Void
    ) {
        // The usual port is told as 0.
        let isPlayer = origin.protocol == player?.scheme && origin.host == player?.host && origin.port == (player?.port ?? 0)
        decisionHandler(isPlayer ? .grant : .deny)
    }

    /// The app's delegate takes some questions for orders of the app's own pages, such as to set any host's cookies.
    @objc(webView:runJavaScriptTextInputPanelWithPrompt:defaultText:initiatedByFrame:completionHandler:)
    func webView(
        _ webView: WKWebView,
        runJavaScriptTextInputPanelWithPrompt prompt: String,
        defaultText: String?,
        initiatedByFrame frame: WKFrameInfo,
        completionHandler: @escaping (String?) -> Void
    ) {
        completionHandler(nil)
    }
}
