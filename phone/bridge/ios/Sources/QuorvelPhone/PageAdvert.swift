import Capacitor
import UIKit

/// The place over the page into which the advertising service draws.
final class PageAdvert: UIView, AdvertEvents {
    let id = UUID().uuidString
    var loading: CAPPluginCall?
    private var closing: CAPPluginCall?
    private var isClosed = false

    func whenCloses(_ call: CAPPluginCall) {
        if isClosed { call.resolve() } else { closing = call }
    }

    // The service may report from any thread.

    nonisolated func loaded(height: CGFloat) {
        DispatchQueue.main.async {
            self.loading?.resolve(["id": self.id, "height": Double(height)])
            self.loading = nil
        }
    }

    nonisolated func failed(_ message: String) {
        DispatchQueue.main.async {
            // One that is shown stays when the next one doesn't come.
            guard let loading = self.loading else { return }
            self.loading = nil
            self.removeFromSuperview()
            loading.reject(message)
        }
    }

    nonisolated func closed() {
        DispatchQueue.main.async {
            self.isClosed = true
            self.isHidden = true
            self.closing?.resolve()
            self.closing = nil
        }
    }
}
