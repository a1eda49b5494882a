/** Vant makes the overlay behind a popup a button without a name. Our popups have a button of their own that closes them. */
export const plainOverlay: object = { role: undefined, tabindex: undefined }
