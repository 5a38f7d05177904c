/*
 * Registers the AngularJS modules for mode-switching directives and for in-place editing. Each
 * constant holds a module's name, to be listed as a dependency.
 */
import angular from 'angular'
import { InPlaceEditor } from './in-place-editor'
import { buildTransformerFactory, buildTransformerMixin } from './transformer'

export { InPlaceEditor, type InPlaceEditorOptions } from './in-place-editor'
export type { Transformable } from './transformer'
export type { TransformerConfig } from './transformer-config'

export const transformerModule = angular
  .module('app.core-utilities.transformer-directive', [])
  .factory('TransformerDirectiveFactory', buildTransformerFactory)
  .factory('TransformerMixin', buildTransformerMixin).name

/**
 * The factory returns the class and not an instance, so callers construct an editor with their own
 * options.
 */
export const inPlaceEditorModule = angular
  .module('app.core-components.in-place-editor', [])
  .factory('InPlaceEditorFactory', () => InPlaceEditor).name
