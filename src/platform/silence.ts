/** Films and sounds in the texts of others have nobody else to stop them as they go out of sight. */
export function silence(content: HTMLElement | undefined): void {
  content
    ?.querySelectorAll<HTMLMediaElement>("video, audio")
    .forEach((player) => player.pause());
}
