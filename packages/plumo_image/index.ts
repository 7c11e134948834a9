/** Pictures from the web that stop loading when their view goes away. */

export { fetchPicturesWithPhone } from '#packages/plumo_image/fetched_pictures.ts'
export { loadMissingPictures } from '#packages/plumo_image/missing_pictures.ts'
export { VyImage } from '#packages/plumo_image/vy_image.tsx'
