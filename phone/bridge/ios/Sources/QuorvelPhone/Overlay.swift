import UIKit

/// Lies over the web view, where the page keeps room for it.
class Overlay: UIView {
    let id = UUID().uuidString
}
