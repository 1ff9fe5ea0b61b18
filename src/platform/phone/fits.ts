/** The pages know the browser's functions only, so the phone's must take their place without a change. */
type Fits<Browser, Phone extends Browser> = [Browser, Phone];

/**
 * Checked by the compiler alone; nothing of it is left when the app runs. Each entry pairs a
 * browser module with the phone's, and `Phone extends Browser` fails to compile when the phone's
 * lacks an export or gives it a type that doesn't fit. Without `copyText` in "./clipboard", for
 * example, the second entry would be an error. The phone's modules may export more. `Omit` frees
 * two of them from exporting `purchaseState` and `paymentState`. A further replacement is checked
 * only once it has an entry here.
 */
export type Checked = [
  Fits<typeof import("../adverts"), typeof import("./adverts")>,
  Fits<typeof import("../clipboard"), typeof import("./clipboard")>,
  Fits<typeof import("../device"), typeof import("./device")>,
  Fits<typeof import("../files"), typeof import("./files")>,
  Fits<
    Omit<typeof import("../in_app_purchase"), "purchaseState">,
    typeof import("./in_app_purchase")
  >,
  Fits<typeof import("../keyboard"), typeof import("./keyboard")>,
  Fits<typeof import("../live_rooms"), typeof import("./live_rooms")>,
  Fits<typeof import("../location"), typeof import("./location")>,
  Fits<
    typeof import("../NativeAdvert.vue"),
    typeof import("./NativeAdvert.vue")
  >,
  Fits<typeof import("../network"), typeof import("./network")>,
  Fits<typeof import("../open_file"), typeof import("./open_file")>,
  Fits<typeof import("../page_history"), typeof import("./page_history")>,
  Fits<
    Omit<typeof import("../payment"), "paymentState">,
    typeof import("./payment")
  >,
  Fits<typeof import("../recorder"), typeof import("./recorder")>,
  Fits<typeof import("../save_picture"), typeof import("./save_picture")>,
  Fits<typeof import("../scanner"), typeof import("./scanner")>,
  Fits<typeof import("../share"), typeof import("./share")>,
  Fits<typeof import("../StandIns.vue"), typeof import("./StandIns.vue")>,
  Fits<typeof import("../stored_texts"), typeof import("./stored_texts")>,
  Fits<typeof import("../web"), typeof import("./web")>,
  Fits<typeof import("../WebView.vue"), typeof import("./WebView.vue")>,
];
