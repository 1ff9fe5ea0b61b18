import { cartAddcart, cartList, cartRemoveCart } from "@/common/api/cart";
import { orderCalcPrice, type CartLine } from "@/common/api/order";
import { isDeleted } from "@/common/api/tidy";
import { merchantId } from "@/common/store/global_store";
import { openCartConfirm } from "@/common/utils/order_confirm";
import { askConfirm, showMessage } from "@/platform/dialogs";
import { computed, onScopeDispose, reactive, ref } from "vue";
import { useBusy } from "./use_busy";
import { onStudentChange } from "./use_page_return";
import { useRequest } from "./use_request";

export type Cart = ReturnType<typeof useCart>;

export interface CartRow extends CartLine {
  checked: boolean;
}

/** 0 when sold out, also for a version that is no longer there. */
export function stockOf({ specs }: CartLine): number {
  return Number(specs[0]?.stock_num ?? 0);
}

/** One more, or what is left of it; the same count when there is no more to be had. */
export function oneMore(count: number, stock: number): number {
  if (count < stock) return count + 1;
  return stock > 0 ? stock : count;
}

/** The student's cart: its lines, which of them are checked, and what those cost. */
export function useCart(options: {
  /** Lines that are still there after another load stay checked. */
  keepsMarks: boolean;
}) {
  const m_id = merchantId();
  const lines = ref<CartRow[]>([]);
  const isEditing = ref(false);
  const total = ref(0);
  const checkedPieces = ref(0);

  const pieces = computed(() =>
    lines.value.reduce((sum, { number }) => sum + number, 0),
  );
  const checked = computed(() => lines.value.filter((line) => line.checked));
  /** What was deleted can only be taken out of the cart. */
  const ordered = computed(() =>
    checked.value.filter(
      ({ product, specs }) => !isDeleted(product) && specs.length > 0,
    ),
  );
  const isAllChecked = computed(
    () => lines.value.length > 0 && checked.value.length === lines.value.length,
  );

  const { loading, success, error, run } = useRequest(cartList, {
    initValue: [] as CartLine[],
    auto: false,
    successCallBack: takeLines,
  });
  let keepsMarks = options.keepsMarks;
  function load(keeps = options.keepsMarks): Promise<void> {
    keepsMarks = keeps;
    return run({ m_id });
  }

  function takeLines(reply: CartLine[]) {
    const marked = keepsMarks ? checked.value.map(({ id }) => id) : [];
    lines.value = (reply ?? []).map((line) => ({
      ...line,
      number: Number(line.number),
      checked: marked.includes(line.id),
    }));
    void updateTotal();
  }

  // The next student must not see the cart of the last.
  onStudentChange(() => {
    lines.value = [];
    isEditing.value = false;
    void updateTotal();
    void load();
  });

  /* ---------- what the checked lines cost ---------- */

  let latestTotal = 0;
  onScopeDispose(() => (latestTotal += 1));

  /** The server knows the discounts. While a price is missing, the last total stays. */
  async function updateTotal(): Promise<void> {
    const mine = ++latestTotal;
    let cents = 0;
    let count = 0;
    try {
      for (const { spec_id, number, gid } of ordered.value) {
        const quote = await orderCalcPrice({
          attr_id: spec_id,
          number,
          product_id: gid,
          action: "calc",
          m_id,
        });
        if (!quote || mine !== latestTotal) return;
        cents += Math.round(Number(quote.priceData.payAmount) * 100);
        count += number;
      }
    } catch {
      return;
    }
    total.value = cents / 100;
    checkedPieces.value = count;
  }

  function toggle(line: CartRow) {
    line.checked = !line.checked;
    void updateTotal();
  }

  function toggleAll() {
    const isChecked = !isAllChecked.value;
    for (const line of lines.value) line.checked = isChecked;
    void updateTotal();
  }

  function toggleEditing() {
    isEditing.value = !isEditing.value;
    if (!isEditing.value) void updateTotal();
  }

  /* ---------- changes, one at a time ---------- */

  const [change, isChanging] = useBusy(
    (action: () => Promise<unknown>) => action(),
    () => load(true),
  );

  /** A list that was asked for before the change would undo it on the screen. */
  function afterChange() {
    void updateTotal();
    if (loading.value) void load();
  }

  const saveCount = (id: number, number: number, onSaved?: () => void) =>
    change(async () => {
      if ((await cartAddcart({ cart_id: id, number, m_id })) === false) return;
      const line = lines.value.find((each) => each.id === id);
      if (line) line.number = number;
      onSaved?.();
      afterChange();
    });

  async function step(line: CartRow, by: 1 | -1): Promise<void> {
    const { id, number } = line;
    const next = by > 0 ? oneMore(number, stockOf(line)) : number - 1;
    if (next === number) await showMessage("超出库存数量");
    else if (next < 1) await showMessage("数量不能再减少了哦");
    else await saveCount(id, next);
  }

  const remove = (gone: CartRow[], question: string) =>
    change(async () => {
      const ids = gone.map(({ id }) => id);
      if (!ids.length || !(await askConfirm({ text: question }))) return;
      const reply = await cartRemoveCart({ cart_ids: ids.join(","), m_id });
      if (reply === false) return;
      lines.value = lines.value.filter(({ id }) => !ids.includes(id));
      if (!lines.value.length) isEditing.value = false;
      afterChange();
    });

  /** Not while a count is being saved: the order would be another than the one on the screen. */
  async function checkOut(): Promise<void> {
    if (isChanging.value) return;
    if (ordered.value.length) openCartConfirm(ordered.value);
    else await showMessage("请选择想要下单的商品");
  }

  return reactive({
    lines,
    pieces,
    checked,
    isAllChecked,
    isEditing,
    total,
    checkedPieces,
    /** Nothing is known of the cart yet. */
    isStarting: computed(() => loading.value && !success.value && !error.value),
    hasFailed: error,
    isChanging,
    load,
    toggle,
    toggleAll,
    toggleEditing,
    step,
    saveCount,
    remove,
    checkOut,
  });
}
