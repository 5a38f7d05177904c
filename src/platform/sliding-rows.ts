/** The rows whose buttons a swipe reveals; only page templates of some lists have them. */
export const defineSlidingRows = async () => {
  const elements = await Promise.all([
    import('@ionic/core/components/ion-list.js'),
    import('@ionic/core/components/ion-item.js'),
    import('@ionic/core/components/ion-item-sliding.js'),
    import('@ionic/core/components/ion-item-options.js'),
    import('@ionic/core/components/ion-item-option.js'),
  ])
  for (const { defineCustomElement } of elements) defineCustomElement()
}
