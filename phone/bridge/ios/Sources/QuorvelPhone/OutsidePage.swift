import UIKit
import WebKit

/// A page of another server. In a web view of its own it keeps its cookies, and can't reach what the app may do.
final class OutsidePage: Overlay, WKNavigationDelegate {
    /// The web view doesn't keep it.
    private let wishes: OutsideWishes

    init(_ address: URL, player: URL?, over page: WKWebView) {
        wishes = OutsideWishes(app: page.uiDelegate, player: player)
        super.init(frame: .zero)
        isHidden = true
        let configuration = WKWebViewConfiguration()
        configuration.allowsInlineMediaPlayback = true
        configuration.mediaTypesRequiringUserActionForPlayback = []
        configuration.preferences.isElementFullscreenEnabled = true
        let view = WKWebView(frame: bounds, configuration: configuration)
        view.autoresizingMask = [.flexibleWidth, .flexibleHeight]
        view.uiDelegate = wishes
        view.navigationDelegate = self
        addSubview(view)
        view.load(URLRequest(url: address))
    }

    @available(*, unavailable)
    required init?(coder: NSCoder) {
        fatalError("made by the plugin only")
    }

    /// Links to other apps, such as chats and payments, leave the page as it is.
    func webView(_ webView: WKWebView, decidePolicyFor action: WKNavigationAction) async -> WKNavigationActionPolicy {
        guard let link = action.request.url, let scheme = link.scheme, !WKWebView.handlesURLScheme(scheme) else {
            return .allow
        }
        await UIApplication.shared.open(link)
        return .cancel
    }
}
