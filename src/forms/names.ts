/**
 * Names the form collections and the key of the `forms` state that holds answer drafts.
 */
export const FORM_COLLECTION = 'forms'
export const FORM_VERSION_COLLECTION = 'form-versions'
export const FORM_INSTANCE_COLLECTION = 'form-instances'
export const FORM_RESPONSE_COLLECTION = 'form-responses'

export const ANSWER_DRAFTS_NAME = 'begunAnswers'
