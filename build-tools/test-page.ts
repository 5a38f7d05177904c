/** Tests run on a page without a layout: nothing there has a size, so nothing reports one. */
class SilentObserver {
  observe() {}
  unobserve() {}
  disconnect() {}
}

globalThis.ResizeObserver ??= SilentObserver
