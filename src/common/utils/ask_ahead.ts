/**
 * Sends a question before it is certain that it will be asked. Its reply is used once, for the very same question;
 * any other is asked for as usual, and so is one that got no answer ahead of its time.
 */
export function askAhead<B, R>(endpoint: (body: B) => Promise<R>) {
  let early: { question: string; reply: Promise<R> } | undefined;
  return {
    ahead(body: B) {
      const sent = { question: JSON.stringify(body), reply: endpoint(body) };
      early = sent;
      sent.reply.catch(() => {
        if (early === sent) early = undefined;
      });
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
