/*
 * Lists task_clock entries before task_exams; both must be arrays, if only empty.
 */
import type { LinkedTask, ProductDetail } from "@/common/api/product";

export function tasksOf(product: ProductDetail): LinkedTask[] {
  return [...product.task_clock, ...product.task_exams];
}
