/**
 * Keeps the prefix in one constant for other modules to import.
 */
export const APP_MODEL_PREFIX = 'app-model'
