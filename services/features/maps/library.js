// What the app asks of the maps service's script, played in the page itself: `places` are the addresses that it knows.
window.openMaps = (places, callback) => {
  // Coordinates are read through functions, lat() and lng(), whereas the known places and a
  // request's location hold plain numbers; the two kinds cannot stand in for each other.
  class LatLng {
    constructor(lat, lng) {
      this.lat = () => lat
      this.lng = () => lng
    }
  }

  class LatLngBounds {
    points = []
    extend(point) {
      this.points.push(point)
      return this
    }
    /**
     * Takes the middle between the extremes, not the average: latitudes 10, 10 and 40 give 25, not
     * 20. It needs at least one point to give a number.
     */
    getCenter() {
      const middle = (read) => {
        const values = this.points.map(read)
        return (Math.min(...values) + Math.max(...values)) / 2
      }
      return new LatLng(
        middle((point) => point.lat()),
        middle((point) => point.lng()),
      )
    }
  }

  const distance = (place, { lat, lng }) => Math.hypot(place.lat - lat, place.lng - lng)

  // A location wins over an address and finds at most one place, the nearest within half a degree.
  function findPlaces({ address, location }) {
    if (location) {
      const [nearest] = places.toSorted((a, b) => distance(a, location) - distance(b, location))
      return nearest && distance(nearest, location) < 0.5 ? [nearest] : []
    }
    // Digits and words under three letters are dropped, so "12 Rue de Lyon" searches for "rue" and
    // "lyon". One hit is enough to be listed; places with more hits come first, and equal ones
    // keep their order.
    const words =
      String(address)
        .toLowerCase()
        .match(/\p{L}{3,}/gu) ?? []
    const count = ({ name }) => words.filter((word) => name.toLowerCase().includes(word)).length
    return places.filter(count).toSorted((a, b) => count(b) - count(a))
  }

  class Geocoder {
    geocode(request, answer) {
      setTimeout(() => {
        const results = findPlaces(request).map(({ name, lat, lng }) => ({
          formatted_address: name,
          geometry: { location: new LatLng(lat, lng) },
        }))
        answer(results, results.length ? 'OK' : 'ZERO_RESULTS')
      }, 200)
    }
  }

  /** Draws its markers on a plain ground, north at the top. */
  class MapView {
    markers = new Set()
    constructor(element, { center, zoom = 8 } = {}) {
      this.element = element
      this.center = center ?? new LatLng(0, 0)
      // Degrees that the element shows from edge to edge: zoom 8 gives 360 / 256, about 1.4.
      this.span = 360 / 2 ** zoom
      Object.assign(element.style, {
        position: 'relative',
        overflow: 'hidden',
        background: '#dfe8dc',
      })
      this.draw()
    }
    setCenter(center) {
      this.center = center
      this.draw()
    }
    fitBounds(bounds) {
      const sides = (read) => bounds.points.map(read)
      const width = (values) => Math.max(...values) - Math.min(...values)
      // Both axes share the wider span, with a margin: points 1 degree apart in latitude and 2 in
      // longitude give 2.4. The minimum of 0.01 keeps a single point from making draw divide by
      // zero. It is set before setCenter, which draws with it.
      this.span = 1.2 * Math.max(0.01, width(sides((p) => p.lat())), width(sides((p) => p.lng())))
      this.setCenter(bounds.getCenter())
    }
    draw() {
      // The centre lies at 50%; with a span of 2.4, an offset of 1.2 reaches the edge at 100%.
      // Since top grows downwards, latitude is subtracted the other way round.
      const place = (offset) => `${50 + (100 * offset) / this.span}%`
      const dots = [...this.markers].map((marker) => {
        const dot = document.createElement('i')
        dot.className = 'map-marker'
        dot.style.cssText = `position:absolute;width:12px;height:12px;margin:-6px;border-radius:50%;background:#c0392b;
          left:${place(marker.position.lng() - this.center.lng())};top:${place(this.center.lat() - marker.position.lat())}`
        return dot
      })
      this.element.replaceChildren(...dots)
    }
  }

  class Marker {
    constructor({ position, map }) {
      // The position has to be there before setMap, which draws the marker at once.
      this.position = position
      this.setMap(map)
    }
    getPosition() {
      return this.position
    }
    /**
     * Leaves the old map before joining the new one, redrawing both; without a map the marker just
     * disappears.
     */
    setMap(map) {
      this.map?.markers.delete(this)
      this.map?.draw()
      this.map = map
      map?.markers.add(this)
      map?.draw()
    }
  }

  window.google = { maps: { Geocoder, LatLng, LatLngBounds, Map: MapView, Marker } }
  window.MarkerClusterer = class {
    constructor(map, markers) {
      for (const marker of markers) marker.setMap(map)
    }
  }
  // Comes last, because the callback may use everything set on window above.
  window[callback]?.()
}
