import Capacitor
import UIKit

/// The place over the page into which the advertising service draws.
final class PageAdvert: Overlay, AdvertEvents {
    var loading: CAPPluginCall?
    var closing: CAPPluginCall?

    nonisolated func loaded(height: CGFloat) {
        DispatchQueue.main.async {
            self.loading?.resolve(["id": self.id, "height": Double(height)])
            self.loading = nil
        }
    }

    nonisolated func failed(_ message: String) {
        DispatchQueue.main.async {
            // Adverts may renew themselves. When that fails, the one before stays.
            guard let loading = self.loading else { return }
            self.loading = nil
            self.removeFromSuperview()
            loading.reject(message)
        }
    }

    nonisolated func closed() {
        DispatchQueue.main.async { self.removeFromSuperview() }
    }

    override func removeFromSuperview() {
        super.removeFromSuperview()
        closing?.resolve()
        closing = nil
    }
}
