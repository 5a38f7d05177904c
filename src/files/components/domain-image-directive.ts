/*
 * Keeps the address of an img element in step with a file record. A watch sends the file into a
 * stream, the stream looks its picture up, and each result is merged into the isolate scope, from
 * which the image is drawn again. The placeholder attribute goes the same way, so it may arrive
 * before or after the picture.
 */
import type angular from 'angular'
import { distinctUntilChanged, Subject, switchMap } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { injectable } from '~/platform/services'
import {
  lookUpPicture,
  type PicturedFile,
  type PictureOptions,
  type PictureResult,
} from './file-picture'

interface ImageScope extends angular.IScope, PictureOptions, PictureResult {
  domainImage?: PicturedFile
  placeholder?: string
}

/** `<img domain-image="vm.file" target-width="80" target-height="80">` shows the picture of a file. */
export const domainImage = injectable(
  ['FileUrlCache'],
  (FileUrlCache): angular.IDirective<ImageScope> => ({
    restrict: 'A',
    scope: {
      domainImage: '=',
      targetWidth: '=?',
      targetHeight: '=?',
      cropTarget: '=?',
      domainImageLoaded: '=?',
      domainImageLoading: '=?',
    },
    link(scope, element, attributes) {
      const image = element[0]
      if (!(image instanceof HTMLImageElement))
        throw new Error('domain-image directive must be applied to an img tag!')
      Object.assign(scope, { domainImageLoaded: false, domainImageLoading: true })

      // Results carry just the fields that change, so the choice of address reads the merged scope
      // and not the result.
      const apply = (result: PictureResult & { placeholder?: string }) => {
        Object.assign(scope, result)
        const { source, showPlaceholder, placeholder } = scope
        const shown = showPlaceholder && placeholder ? placeholder : source
        if (shown) image.src = shown
        else image.removeAttribute('src')
      }
      const files$ = new Subject<PicturedFile | undefined>()
      const size = (attributes.domainImageSize ?? 'tb').toLowerCase()
      // A new file drops the lookup of the one before. Results can come during the digest that
      // sent the file, where $apply would throw, so $evalAsync takes them.
      const following = files$
        .pipe(
          distinctUntilChanged((a, b) => getId(a) === getId(b)),
          switchMap((file) => lookUpPicture(file, size, scope, FileUrlCache)),
        )
        .subscribe((result) => scope.$evalAsync(() => apply(result)))
      // The first digest calls the listener even without a file, which is how the placeholder gets
      // shown.
      scope.$watch(
        () => getId(scope.domainImage),
        () => files$.next(scope.domainImage),
      )
      attributes.$observe('placeholder', (placeholder?: string) => {
        if (placeholder) apply({ placeholder })
      })
      scope.$on('$destroy', () => following.unsubscribe())
    },
  }),
)
