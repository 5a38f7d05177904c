/** How a save of the form builder ended. */
export const FORM_SAVE_RESULT = {
  SAVED: 'saved',
  NO_CHANGES: 'no-changes',
  VALIDATION_FAILED: 'validation-failed',
  ERROR_SAVING: 'error-saving',
  /** Somebody has deleted the form meanwhile. */
  GONE: 'gone',
} as const

export type FormSaveResult = (typeof FORM_SAVE_RESULT)[keyof typeof FORM_SAVE_RESULT]

declare module '~/platform/services' {
  interface Services {
    FORM_SAVE_RESULT: typeof FORM_SAVE_RESULT
  }
}
