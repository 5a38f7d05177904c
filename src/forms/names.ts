export const FORM_COLLECTION = 'forms'
export const FORM_VERSION_COLLECTION = 'form-versions'
export const FORM_INSTANCE_COLLECTION = 'form-instances'
export const FORM_RESPONSE_COLLECTION = 'form-responses'

export const FORM_LIST_NAME = 'forms'
export const FORM_LIST_PREFIX = `@@${FORM_LIST_NAME}`
export const UPDATE_SINGLE_FORM_RESPONSE_NAME = 'updateSingleFormResponse'
export const UPDATE_SINGLE_FORM_RESPONSE_PREFIX = `@@${UPDATE_SINGLE_FORM_RESPONSE_NAME}`
export const FORM_EXPORT_REQ_NAME = 'formExportReqs'
export const FORM_EXPORT_REQ_PREFIX = `@@${FORM_EXPORT_REQ_NAME}`
