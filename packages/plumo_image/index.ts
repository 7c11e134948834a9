export { VyImage } from '#packages/plumo_image/vy_image.tsx'
