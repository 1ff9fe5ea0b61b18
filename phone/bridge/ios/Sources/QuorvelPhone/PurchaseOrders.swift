import StoreKit

/// Which order each purchase pays. The shop may forget it when the app ends, so the phone keeps it too.
final class PurchaseOrders {
    /// By product, the newest last. One whose purchase failed stays, since the user may still pay it in the settings.
    private var open: [String: [String]] {
        get { UserDefaults.standard.dictionary(forKey: "PhoneShop.open") as? [String: [String]] ?? [:] }
        set { UserDefaults.standard.set(newValue, forKey: "PhoneShop.open") }
    }

    /// By purchase.
    private var paid: [String: String] {
        get { UserDefaults.standard.dictionary(forKey: "PhoneShop.paid") as? [String: String] ?? [:] }
        set { UserDefaults.standard.set(newValue, forKey: "PhoneShop.paid") }
    }

    func add(_ orderNo: String, for product: String) {
        open[product, default: []].append(orderNo)
    }

    /// The order of a paid purchase. Orders of one product cost the same, so any open one will do.
    func find(_ purchase: SKPaymentTransaction) -> String? {
        guard let id = purchase.transactionIdentifier else { return nil }
        if let orderNo = paid[id] { return orderNo }
        let product = purchase.payment.productIdentifier
        guard let orderNo = purchase.payment.applicationUsername ?? open[product]?.last else { return nil }
        open[product]?.removeAll { $0 == orderNo }
        paid[id] = orderNo
        return orderNo
    }

    func forget(_ purchase: SKPaymentTransaction) {
        if let id = purchase.transactionIdentifier { paid[id] = nil }
    }
}
