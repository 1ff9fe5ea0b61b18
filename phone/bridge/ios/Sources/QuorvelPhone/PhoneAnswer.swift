import Foundation

/// Answers a call to a service, from any thread. Only the first answer counts: vendors' packages tend to report twice.
@objc public final class PhoneAnswer: NSObject {
    enum Outcome {
        case done(Any?)
        case cancelled
        case unsure
        case failed(String)
    }

    private var receive: ((Outcome) -> Void)?

    init(_ receive: @escaping (Outcome) -> Void) {
        self.receive = receive
    }

    /// `value` is text, a number, a truth value, or a list or dictionary of these.
    @objc public func done(_ value: Any? = nil) {
        give(.done(value))
    }

    /// The user has turned away.
    @objc public func cancelled() {
        give(.cancelled)
    }

    /// A payment is still being processed, or nobody knows how it ended. It isn't sold again meanwhile.
    @objc public func unsure() {
        give(.unsure)
    }

    /// The student reads the message.
    @objc public func failed(_ message: String) {
        give(.failed(message))
    }

    private func give(_ outcome: Outcome) {
        DispatchQueue.main.async {
            let receive = self.receive
            self.receive = nil
            receive?(outcome)
        }
    }
}
