/** Coordinates as the campuses' records have them: those of the maps of Chinese phones (GCJ-02). */
export interface Place {
  latitude: number;
  longitude: number;
}

/** The server may send texts, and nothing for a place that nobody has looked up. */
export function readPlace(
  given: { latitude?: unknown; longitude?: unknown } | null | undefined,
): Place | undefined {
  const latitude = Number(given?.latitude);
  const longitude = Number(given?.longitude);
  const isOnEarth = Math.abs(latitude) <= 85 && Math.abs(longitude) <= 180;
  return isOnEarth && (latitude || longitude)
    ? { latitude, longitude }
    : undefined;
}

/** Draws a map around a place, with a pin there. Gives back what takes it away again. */
export async function showMap(
  element: HTMLElement,
  place: Place,
  pin: string,
  /** None of the map could be fetched. */
  onBlank: () => void,
): Promise<() => void> {
  const { drawMap } = await import("./draw_map");
  return drawMap(element, place, pin, onBlank);
}
