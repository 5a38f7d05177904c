/** How texts are compared in a search: some devices store an accent as a sign of its own. */
export const toSearchText = (text: string) => text.normalize().toLowerCase()
