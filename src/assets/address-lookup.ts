import type { MapsLibrary } from '~/platform/maps'

/** The latitude and the longitude as texts, as the fields of a form hold them. */
export type CoordinateTexts = [latitude: string, longitude: string]

const DECIMALS = 6

/** Where an address is; null where the maps service knows no such place. */
const findAddress = ({ Geocoder }: MapsLibrary, address: string) =>
  new Promise<CoordinateTexts | null>((resolve) => {
    const answer = new Geocoder().geocode({ address }, (results, status) => {
      const location = status === 'OK' && results?.[0]?.geometry?.location
      resolve(
        location ? [location.lat().toFixed(DECIMALS), location.lng().toFixed(DECIMALS)] : null,
      )
    })
    // Beside its callback the service may answer by a promise, which a miss then breaks.
    Promise.resolve(answer).catch(() => resolve(null))
  })

interface AddressForm {
  address: string
  coords: readonly unknown[]
}

/**
 * Looks the address of a form up, one look-up at a time. An answer counts only while the form still
 * holds the address that it is for and the coordinates that stood there before; for another address
 * it is looked up again.
 */
export async function lookUpAddress(
  maps: MapsLibrary,
  read: () => AddressForm,
): Promise<CoordinateTexts | null> {
  const { address, coords } = read()
  if (!address) return null
  const found = await findAddress(maps, address)
  const now = read()
  if (now.coords !== coords) return null
  return now.address === address ? found : lookUpAddress(maps, read)
}
