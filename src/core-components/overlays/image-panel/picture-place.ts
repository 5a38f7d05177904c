export interface Size {
  width: number
  height: number
}

export interface Point {
  x: number
  y: number
}

/** Where the upper left corner of a picture lies, and how large it is drawn. */
export interface Place extends Point {
  scale: number
}

/** A frame and the natural size of the picture in it. */
export interface Scene {
  frame: Size
  picture: Size
}

const centre = (room: number, length: number) => Math.round((room - length) / 2)

/** The whole picture in the middle, never larger than it is by nature. */
export function fitIn({ frame, picture }: Scene): Place {
  const scale = Math.min(frame.width / picture.width, frame.height / picture.height, 1)
  return {
    scale,
    x: centre(frame.width, picture.width * scale),
    y: centre(frame.height, picture.height * scale),
  }
}

/** Changes the scale by hundredths, and leaves the point of the picture under `at` where it is. */
export function zoom(
  place: Place,
  { frame, picture }: Scene,
  hundredths: number,
  at: Point,
): Place {
  const scale = place.scale + hundredths / 100
  const isTooSmall =
    picture.width * scale < Math.min(frame.width, picture.width) &&
    picture.height * scale < Math.min(frame.height, picture.height)
  if (isTooSmall) return place
  const growth = scale / place.scale
  return { scale, x: at.x - (at.x - place.x) * growth, y: at.y - (at.y - place.y) * growth }
}

const hold = (start: number, length: number, room: number) => {
  if (length < room) return centre(room, length)
  return Math.min(0, Math.max(room - length, start))
}

/** Leaves no gap beside a large picture, and keeps a small one in the middle. */
export const keepInside = ({ x, y, scale }: Place, { frame, picture }: Scene): Place => ({
  scale,
  x: hold(x, picture.width * scale, frame.width),
  y: hold(y, picture.height * scale, frame.height),
})
