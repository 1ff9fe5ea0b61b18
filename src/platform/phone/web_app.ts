/** Where everybody finds this app as a web page. Phones that have the app open its links there. */
const address: string | undefined = import.meta.env.VITE_WEB_APP_URL;

/** What students send to others: the phone's own address of a page means nothing to them. */
export function linkTo(page: string): string | undefined {
  return address && `${address}#${page}`;
}

/** The page of this app that a link leads to. */
export function pageOf(link: string): string | undefined {
  const isOurs = address && link.startsWith(address);
  return isOurs ? link.split(/#(.*)/s)[1] : undefined;
}
