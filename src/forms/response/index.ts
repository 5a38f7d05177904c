export { FormResponse, type FormResponseProps } from './form-response'
