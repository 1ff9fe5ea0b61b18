// swift-tools-version: 5.9
import PackageDescription

let package = Package(
    name: "QuorvelPhone",
    platforms: [.iOS(.v16)],
    products: [
        .library(name: "QuorvelPhone", targets: ["QuorvelPhone"])
    ],
    dependencies: [
        .package(name: "capacitor-ios", path: "../../node_modules/@capacitor/ios")
    ],
    targets: [
        .target(
            name: "QuorvelPhone",
            dependencies: [
                .product(name: "Capacitor", package: "capacitor-ios")
            ],
            path: "ios/Sources/QuorvelPhone")
    ]
)
