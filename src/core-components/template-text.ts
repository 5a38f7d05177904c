import type { MessageKey } from '~/i18n/en'

/** A message in a page template, looked up once. */
export const text = (key: MessageKey) => `{{::('${key}' | translate)}}`
