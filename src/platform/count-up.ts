/** Animates a number. Screens that count are rare, so it comes when the first one does. */
export const loadCountUp = async () => (await import('countup.js')).CountUp
