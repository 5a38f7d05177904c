const FIRST_NAMES = ['Amara', 'Bao', 'Carlos', 'Élodie', 'Fatima', 'Jonas', 'Maya', 'Tomasz']
const SURNAMES = ['Adeyemi', 'Bergström', 'Okafor', 'Lindqvist', 'Mendes', 'Nguyen', 'Wiśniewski']

const pick = (names: string[], index: number) => names[index % names.length] as string

/** For as many people as are wanted, each with a name of their own. */
export const nameOf = (index: number) => ({
  firstName: pick(FIRST_NAMES, index),
  lastName: `${pick(SURNAMES, index * 3)} ${index}`,
})
