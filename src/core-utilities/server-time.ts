let ahead = 0

/** The server's time in ms. The clock of a device may have been set by hand, and be hours off. */
export const serverNow = () => Date.now() - ahead

export const learnServerTime = (moment: number) => {
  ahead = Date.now() - moment
}
