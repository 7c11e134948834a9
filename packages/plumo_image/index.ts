/** Pictures from the web that stop loading when their view goes away. */

export { VyImage } from '#packages/plumo_image/vy_image.tsx'
