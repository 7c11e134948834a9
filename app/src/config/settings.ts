/** What differs between one installation of the product and another. */
export const settings = {
  apiBaseUrl: 'https://api.plumo.example',
  passportBaseUrl: 'https://id.plumo.example',
  staticBaseUrl: 'https://static.plumo.example',
  webBaseUrl: 'https://www.plumo.example',
  adPlatformUrl: 'https://ad.plumo.example',
  photoAuditBaseUrl: 'https://audit.plumo.example',
  /** For songs without a cover of their own, and those whose cover does not come. */
  defaultMusicCover: 'assets/images/music_cover_default.webp',
  betaPackageId: 'com.plumo.dock.beta',
  /** The maker's main app, in which users publish their videos. */
  mainAppPackageId: 'com.plumo.qinghe',
} as const
