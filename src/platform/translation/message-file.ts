/** The texts of a language. Rejects when there are none, also where a server answers with a page. */
export async function readMessageFile(language: string): Promise<Record<string, string>> {
  const response = await fetch(`i18n/messages_${language}.json`, { cache: 'no-cache' })
  if (!response.ok) throw new Error(`No messages in the language "${language}"`)
  return response.json()
}
