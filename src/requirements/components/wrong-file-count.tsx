/*
 * Shows a note when a requirement has too few or too many files, with the wording chosen from the
 * result of `findWrongCount`.
 */
import { I18nComponent } from '~/core-utilities/i18n'
import { findWrongCount } from '~/requirements/file-count'
import type { FileRequirement } from '~/requirements/requirement-record'

type WrongCount = ReturnType<typeof findWrongCount>

const Text = I18nComponent(
  ({ text }: { count: WrongCount; text: string }) => <b className="detail-note">{text}</b>,
  [
    {
      prop: 'text',
      // A truthy `least` picks the "low" message, and anything else the "high" one. The fields of
      // `count` fill the message's parameters.
      dynamic: ({ count }: { count: WrongCount }) => ({
        code: count?.least
          ? 'requirements.files.count.low.message'
          : 'requirements.files.count.high.message',
        params: { ...count },
      }),
    },
  ],
)

/** Says why a status can't be chosen yet. */
export const WrongFileCount = ({ requirement }: { requirement: FileRequirement }) => {
  // A falsy result means there is nothing to say, and no note is drawn.
  const count = findWrongCount(requirement)
  return count && <Text count={count} />
}
