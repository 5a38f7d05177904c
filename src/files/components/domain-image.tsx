/*
 * Draws the picture of a file record as a React component. The stream of props is split: a change
 * of the file's id starts a lookup, while the latest props are joined to the latest result for the
 * view. Lookup results are partial, so they are gathered into one state on the way.
 */
import { clsx } from 'clsx'
import { combineLatest, distinctUntilChanged, map, type Observable, scan, switchMap } from 'rxjs'
import type { PictureSize } from '~/core-components/marks/avatars/pictures'
import { getId } from '~/core-utilities/links'
import type { Services } from '~/platform/services'
import { streamed } from '~/state/components/streamed'
import {
  lookUpPicture,
  type PicturedFile,
  type PictureOptions,
  type PictureResult,
} from './file-picture'
import { getStyle } from './shown-size'

interface DomainImageProps extends PictureOptions {
  file?: unknown
  /** "full" for the whole file in place of a thumbnail. */
  type?: string
  displayWidth?: number
  displayHeight?: number
  /** The address of what shows while there is no file. */
  placeholder?: string
  className?: string
}

const DomainImageView = ({
  className,
  placeholder,
  showPlaceholder,
  source,
  ...size
}: DomainImageProps & PictureResult) => (
  <img
    className={clsx('domain-image', className)}
    style={getStyle(size as PictureSize)}
    src={(showPlaceholder && placeholder) || source || undefined}
    alt=""
  />
)

/**
 * Read at each lookup and not on import, so a service that is put here later is still found. While
 * it is absent, the lookup goes on without the device's own copy.
 */
const dependencies: Partial<Pick<Services, 'FileUrlCache'>> = {}

/**
 * The options of a lookup are those that came with the file's id; a later change of target size
 * alone starts no new one.
 */
const supply = (props$: Observable<DomainImageProps>) => {
  const result$ = props$.pipe(
    distinctUntilChanged((a, b) => getId(a.file) === getId(b.file)),
    switchMap(({ file, type = 'tb', ...options }) =>
      lookUpPicture(file as PicturedFile | null, type, options, dependencies.FileUrlCache),
    ),
    scan((state: PictureResult, result) => ({ ...state, ...result }), {}),
  )
  // A new className or display size redraws with the picture already found. The first drawing
  // needs no wait, as a lookup emits its first result at once.
  return combineLatest([props$, result$]).pipe(map(([props, result]) => ({ ...props, ...result })))
}

/** The picture of a file by its record. */
export const DomainImage = Object.assign(streamed(supply)(DomainImageView), {
  $inject: ['FileUrlCache'] as const,
  dependencies,
})

export { DomainImage as DomainImageComponent }
