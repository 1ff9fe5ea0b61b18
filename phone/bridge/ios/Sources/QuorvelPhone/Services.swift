import Capacitor
import UIKit

/// The vendors' services that the school's settings name. For the main thread.
final class Services {
    private let settings: JSObject
    private var started: [String: PhoneService] = [:]

    init(_ settings: JSObject) {
        self.settings = settings
    }

    /// Those whose classes are part of this app.
    var names: [String] {
        settings.keys.filter { wrapper($0) != nil }
    }

    func find(_ name: String, for controller: UIViewController) -> PhoneService? {
        if let service = started[name] { return service }
        guard let service = wrapper(name)?.init() as? PhoneService else { return nil }
        started[name] = service
        service.start(controller, settings: settings[name] as? JSObject ?? [:])
        return service
    }

    private func wrapper(_ name: String) -> NSObject.Type? {
        guard let wrapper = (settings[name] as? JSObject)?["ios"] as? String else { return nil }
        return NSClassFromString(wrapper) as? NSObject.Type
    }
}
