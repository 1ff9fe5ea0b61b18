import { settings } from "@/settings";
import { icon, map, marker, tileLayer, type LatLngTuple } from "leaflet";
import "leaflet/dist/leaflet.css";
import type { Place } from "./place";

/** Where the tiles have the place: maps from abroad aren't shifted, and some have a shift of their own. */
async function onTiles({ longitude, latitude }: Place): Promise<LatLngTuple> {
  const { mapCoordinates } = settings;
  if (mapCoordinates === "GCJ02") return [latitude, longitude];
  const { default: gcoord } = await import("gcoord");
  const [x, y] = gcoord.transform<[number, number]>(
    [longitude, latitude],
    gcoord.GCJ02,
    mapCoordinates === "BD09" ? gcoord.BD09 : gcoord.WGS84,
  );
  return [y, x];
}

export async function drawMap(
  element: HTMLElement,
  place: Place,
  pin: string,
  onBlank: () => void,
): Promise<() => void> {
  const { mapTileUrl, mapKey, mapAttribution } = settings;
  if (!mapTileUrl) throw new Error("no address of map tiles");
  const center = await onTiles(place);
  const drawn = map(element, {
    center,
    zoom: 16,
    zoomControl: false,
    attributionControl: mapAttribution !== "",
  });
  drawn.attributionControl?.setPrefix(false);
  let isBlank = true;
  tileLayer(mapTileUrl.replace("{key}", encodeURIComponent(mapKey)), {
    attribution: mapAttribution,
    minZoom: 4,
    maxZoom: 18,
    // Their key may be good for the app's own address only, which phones tell no other server.
    referrerPolicy: "strict-origin-when-cross-origin",
  })
    .on("tileload", () => (isBlank = false))
    .on("load", () => isBlank && onBlank())
    .addTo(drawn);
  marker(center, {
    icon: icon({ iconUrl: pin, iconSize: [20, 30], iconAnchor: [10, 30] }),
    interactive: false,
    keyboard: false,
  }).addTo(drawn);
  return () => drawn.remove();
}
