/** Settings that differ between installations of the product. */
export const settings = {
  apiBaseUrl: 'https://api.plumo.example',
  passportBaseUrl: 'https://id.plumo.example',
  /** The servers for the phone's own logging library, joined by "|". */
  frameworkUrls: 'https://log.plumo.example|https://log2.plumo.example',
  staticBaseUrl: 'https://static.plumo.example',
  webBaseUrl: 'https://www.plumo.example',
  adPlatformUrl: 'https://ad.plumo.example',
  photoAuditBaseUrl: 'https://audit.plumo.example',
  /** The cover of songs that have none, or whose own does not load. */
  defaultMusicCover: 'assets/images/music_cover_default.webp',
  /** Servers that testers can choose in place of production. */
  testServers: {
    preReleaseApiUrl: 'https://api-pre.plumo.example',
    stagingApiUrl: 'https://api-staging.plumo.example',
    stagingPassportUrl: 'https://id-staging.plumo.example',
    apiUrl: 'https://api-test.plumo.example',
    webApiUrl: 'https://web-test.plumo.example',
    web2ApiUrl: 'https://web2-test.plumo.example',
    passportUrl: 'https://id-test.plumo.example',
    frameworkUrl: 'http://log-test.plumo.example',
    deviceId: 'web_5f0c2b7de94a4c1f8a36d1e07b92c458',
  },
  betaPackageId: 'com.plumo.dock.beta',
  /** The maker's main app, in which users publish their videos. */
  mainAppPackageId: 'com.plumo.qinghe',
} as const
