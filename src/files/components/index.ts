/*
 * Registers the picture components, their cache and the file directives with AngularJS, and
 * exports the module's name for others to depend on.
 */
import angular from 'angular'
import { Avatar, pictures } from '~/core-components/marks/avatars'
import { runInjector } from '~/core-utilities/injector'
import { avatarUpload } from './avatar-upload'
import { DomainImage } from './domain-image'
import { domainImage } from './domain-image-directive'
import { buildFileDataUrlCache } from './file-data-url-cache'
import { ImageContainer } from './image-container'
import { onFileDrop } from './on-file-drop'

// The shared table is filled in place on import, so code that already holds the object finds both
// components there.
Object.assign(pictures, { Image: ImageContainer, DomainImage })

/** What shows pictures, wherever a component or a page template has one. */
export const filePicturesModule = angular
  .module('app.files.pictures', [])
  .factory('fileDataUrlCache', buildFileDataUrlCache)
  .run(runInjector(Avatar))
  .run(runInjector(DomainImage))
  .run(runInjector(ImageContainer))
  .directive({ avatarUpload, domainImage, onFileDrop }).name
