/** What the phone answers, unless it fails or keeps the student waiting: nothing may depend on it then. */
export function soon<T>(answer: Promise<T>): Promise<T | undefined> {
  return new Promise((resolve) => {
    answer.then(resolve, () => resolve(undefined));
    setTimeout(resolve, 8000);
  });
}
