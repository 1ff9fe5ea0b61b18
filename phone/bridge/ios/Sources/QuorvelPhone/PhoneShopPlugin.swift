import Capacitor
import StoreKit

/// The phone's own shop. It keeps every purchase, over the end of the app too, until the app says that the merchant
/// knows of it. Only its older interface hands the order number on as the user's name, which the merchant reconciles.
@objc(PhoneShopPlugin)
public class PhoneShopPlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhoneShopPlugin"
    public let jsName = "PhoneShop"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "products", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "buy", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "unfinished", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "finish", returnType: CAPPluginReturnPromise)
    ]

    private let orders = PurchaseOrders()
    /// Nobody else holds questions that are on their way.
    private var questions: [SKRequest: CAPPluginCall] = [:]
    private var known: [String: SKProduct] = [:]
    /// By product. The shop sells only one of a kind at a time.
    private var buying: [String: CAPPluginCall] = [:]
    /// It takes the shop a moment to forget them.
    private var finished: Set<String> = []

    private var paid: [SKPaymentTransaction] {
        SKPaymentQueue.default().transactions.filter {
            $0.transactionState == .purchased && !finished.contains($0.transactionIdentifier ?? "")
        }
    }

    override public func load() {
        SKPaymentQueue.default().add(self)
    }

    deinit {
        SKPaymentQueue.default().remove(self)
    }

    @objc func products(_ call: CAPPluginCall) {
        guard SKPaymentQueue.canMakePayments() else {
            call.reject("此手机不允许应用内购买")
            return
        }
        DispatchQueue.main.async {
            let question = SKProductsRequest(productIdentifiers: Set(call.getArray("ids", String.self) ?? []))
            self.questions[question] = call
            question.delegate = self
            question.start()
        }
    }

    @objc func buy(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            guard let product = self.known[call.getString("id", "")], let orderNo = call.getString("orderNo") else {
                call.reject("暂时无法购买此商品")
                return
            }
            let id = product.productIdentifier
            guard self.buying[id] == nil else {
                call.reject("上一笔购买尚未结束")
                return
            }
            self.buying[id] = call
            self.orders.add(orderNo, for: id)
            if let earlier = self.paid.first(where: { $0.payment.productIdentifier == id }) {
                // Nobody pays again before the merchant has heard of the last time.
                self.answer(earlier, "paid")
                return
            }
            let payment = SKMutablePayment(product: product)
            payment.applicationUsername = orderNo
            SKPaymentQueue.default().add(payment)
        }
    }

    @objc func unfinished(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            let purchases = self.paid.compactMap { purchase in
                self.orders.find(purchase).map { describe(purchase, $0, "paid") }
            }
            call.resolve(["purchases": purchases])
        }
    }

    @objc func finish(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            let id = call.getString("id", "")
            for purchase in self.paid where purchase.transactionIdentifier == id {
                self.finished.insert(id)
                SKPaymentQueue.default().finishTransaction(purchase)
            }
            call.resolve()
        }
    }

    private func answer(_ purchase: SKPaymentTransaction, _ state: String) {
        guard let call = buying.removeValue(forKey: purchase.payment.productIdentifier) else { return }
        let orderNo = state == "paid" ? orders.find(purchase) : call.getString("orderNo")
        call.resolve(describe(purchase, orderNo ?? "", state))
    }
}

private func describe(_ purchase: SKPaymentTransaction, _ orderNo: String, _ state: String) -> [String: Any] {
    ["id": purchase.transactionIdentifier ?? "", "orderNo": orderNo, "state": state]
}

extension PhoneShopPlugin: SKProductsRequestDelegate {
    public func productsRequest(_ request: SKProductsRequest, didReceive response: SKProductsResponse) {
        DispatchQueue.main.async {
            for product in response.products { self.known[product.productIdentifier] = product }
            let ids = response.products.map { $0.productIdentifier }
            self.questions.removeValue(forKey: request)?.resolve(["ids": ids])
        }
    }

    public func request(_ request: SKRequest, didFailWithError error: Error) {
        DispatchQueue.main.async {
            self.questions.removeValue(forKey: request)?.reject(error.localizedDescription)
        }
    }
}

extension PhoneShopPlugin: SKPaymentTransactionObserver {
    public func paymentQueue(_ queue: SKPaymentQueue, updatedTransactions transactions: [SKPaymentTransaction]) {
        DispatchQueue.main.async {
            for purchase in transactions {
                switch purchase.transactionState {
                case .purchased:
                    self.answer(purchase, "paid")
                case .deferred:
                    // A parent has to agree.
                    self.answer(purchase, "undecided")
                case .failed:
                    // There is no money in it.
                    queue.finishTransaction(purchase)
                    self.answer(purchase, "failed")
                default:
                    break
                }
            }
        }
    }

    public func paymentQueue(_ queue: SKPaymentQueue, removedTransactions transactions: [SKPaymentTransaction]) {
        DispatchQueue.main.async {
            transactions.forEach(self.orders.forget)
        }
    }
}
