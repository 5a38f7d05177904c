import type { Services } from '~/platform/services'
import { toMarkup } from './popup-body'

/** Asks for a word before more goes than what is named, such as a project with all its work. */
export const confirmByWord = (
  { $popup }: Pick<Services, '$popup'>,
  word: 'DELETE' | 'REMOVE',
  { title, name }: { title: string; name?: string | null },
) =>
  $popup.textInputConfirm({
    title,
    confirmText: word,
    body: [
      `Are you sure you want to ${word.toLowerCase()}`,
      `<b>${toMarkup(name ?? '')}</b>`,
      'Please enter',
      `<b>${word}</b>`,
      'and press OK to continue',
    ].join('\n'),
  })
