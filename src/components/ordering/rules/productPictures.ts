import type { ProductLine } from '@/api/aftersaleLine'

const picturesOf = ({ productPictureList, pctPics, productDto }: ProductLine) =>
  (productPictureList ?? pctPics ?? productDto?.pctPics ?? []).filter(({ pictureUrl }) => pictureUrl)

/** The main picture, or else the first one. */
export function displayImageUrl(line: ProductLine): string {
  const pictures = picturesOf(line)
  const shown = pictures.find(({ pictureType }) => pictureType === '1') ?? pictures[0]
  return shown?.pictureUrl ?? '/static/images/default.png'
}

/** All pictures of the line, for the full-screen view. */
export const productImgs = (line: ProductLine) => picturesOf(line).map(({ pictureUrl }) => pictureUrl)
