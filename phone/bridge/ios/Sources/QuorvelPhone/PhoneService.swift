import UIKit

/// What wraps a vendor's package. The school's settings name its class, as `Module.Class` or as `@objc` names it, and
/// it is made by that name: an `NSObject` with a plain `init()`. Everything is called on the main thread.
@objc public protocol PhoneService: NSObjectProtocol {
    /// Comes once, before the first call. `controller` shows the app's page.
    func start(_ controller: UIViewController, settings: [String: Any])

    func call(_ method: String, args: [Any], answer: PhoneAnswer)
}

/// Draws adverts into the pages, beside what it answers as a service.
@objc public protocol AdvertService: PhoneService {
    /// `place` is as wide as the page has room for. It stays hidden until the page knows the height.
    func show(_ unitId: String, in place: UIView, events: AdvertEvents)
}

/// Told from any thread.
@objc public protocol AdvertEvents: NSObjectProtocol {
    func loaded(height: CGFloat)
    func failed(_ message: String)
    /// The user doesn't want to see it.
    func closed()
}
