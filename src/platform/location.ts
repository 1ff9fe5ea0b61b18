async function tellsOfLocation(): Promise<boolean> {
  const status = await navigator.permissions
    ?.query({ name: "geolocation" })
    .catch(() => undefined);
  return status?.state === "granted";
}

/** Not every browser tells. There, what the student has answered holds until the app is opened anew. */
let isAllowedUntold = false;

/** Whether the app may know where the phone is. Nobody is asked. */
export async function isLocationAllowed(): Promise<boolean> {
  return isAllowedUntold || tellsOfLocation();
}

/** Lets the student allow it, unless it was refused before. */
export async function changeLocationPermission(): Promise<void> {
  const isAllowed = await new Promise<boolean>((resolve) => {
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      ({ code, PERMISSION_DENIED }) => resolve(code !== PERMISSION_DENIED),
      // Where the phone is doesn't matter here, and may take it long to find out.
      { timeout: 1 },
    );
  });
  if (isAllowed) patience = 5000;
  isAllowedUntold = isAllowed && !(await tellsOfLocation());
}

type Place = Pick<GeolocationCoordinates, "longitude" | "latitude">;
let lastPlace: Place | undefined;
/** How long the next question may wait for it, in milliseconds. */
let patience = 1000;

/**
 * Where the phone is, for those who have allowed it. Indoors it may take long to find out: only the first question
 * waits for it, later ones are told what is known by then.
 */
export function findPlace(): Promise<Place | undefined> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords: { longitude, latitude } }) =>
        resolve((lastPlace = { longitude, latitude })),
      () => resolve(lastPlace),
      { maximumAge: 600_000 },
    );
    setTimeout(() => resolve(lastPlace), patience);
    patience = 0;
    // The student may have travelled since.
    setTimeout(() => (patience = 1000), 600_000);
  });
}
