/**
 * Sends a question before it is certain that it will be asked. Its reply is used once, for the very same question;
 * any other is asked for as usual.
 */
export function askAhead<B, R>(endpoint: (body: B) => Promise<R>) {
  let early: { question: string; reply: Promise<R> } | undefined;
  return {
    ahead(body: B) {
      const reply = endpoint(body);
      reply.catch(() => undefined);
      early = { question: JSON.stringify(body), reply };
    },
    ask(body: B): Promise<R> {
      const asked = early;
      early = undefined;
      return asked?.question === JSON.stringify(body)
        ? asked.reply
        : endpoint(body);
    },
  };
}
