/** Vant makes the overlay behind a popup a button without a name. Our popups have their own close button instead. */
export const plainOverlay: object = { role: undefined, tabindex: undefined }
