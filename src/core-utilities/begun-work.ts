/** What users have begun and neither saved nor sent yet. Fields, forms and screens tell of it here. */
const places = new Set<() => boolean>()

/** Gives what ends the place: a field or form calls it when it leaves the page. */
export function addWorkPlace(isWorkBegun: () => boolean) {
  places.add(isWorkBegun)
  return () => {
    places.delete(isWorkBegun)
  }
}

export const hasBegunWork = () => [...places].some((isWorkBegun) => isWorkBegun())

/** Whether something was begun in places that have come since, such as the fields of a dialog. */
export function watchNewWork() {
  const former = new Set(places)
  return () => [...places].some((isWorkBegun) => !former.has(isWorkBegun) && isWorkBegun())
}
