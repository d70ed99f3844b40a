const env = import.meta.env as Record<string, string | undefined>

/**
 * Settings of the app, from Vite's env files (`.env.local`, `.env.production`).
 * A backend's address may be a path on the app's own origin, which one reverse proxy or `npm start`
 * connects to the real one, or a whole address.
 */
export const settings = {
  addresses: {
    worker: env.VITE_WORKER_URL ?? '/rivel-digital-passes-api/',
    JCZL: env.VITE_JCZL_URL ?? '/desktop-center-materialization-api/api/desktop/v1/',
    QBGF: env.VITE_QBGF_URL ?? '/strong-border-api/api/v1/',
    SYZL: env.VITE_SYZL_URL ?? '/tobacco-api/api/v1/',
    ZHCX: env.VITE_ZHCX_URL ?? '/lumo-app-search-api/',
    IM: env.VITE_IM_URL ?? '/tessar-im-lumo-api/',
    /** The messaging server, its configuration service and its business server. */
    IMServer: env.VITE_IM_SERVER_URL ?? '/tessar-im-server-api/',
    IMConfig: env.VITE_IM_CONFIG_URL ?? '/tessar-im-config-api/',
    IMBusiness: env.VITE_IM_BUSINESS_URL ?? '/tessar-im-business-api/',
    Mall: env.VITE_MALL_URL ?? '/rv-mall-miniapp/api/v1/',
    MallLogin: env.VITE_MALL_LOGIN_URL ?? '/rv-mall/api/v1/',
    /** The map web service, which finds addresses; it is called without a token. */
    Map: env.VITE_MAP_URL ?? '/map-api/',
  },
  map: {
    /** The key of the map web service. */
    key: env.VITE_MAP_KEY ?? '',
    /** Map pictures in GCJ-02, like everything the map web service reads. */
    tiles: env.VITE_MAP_TILES ?? '/map-api/tiles/{z}/{x}/{y}',
    /** How a map picture marks a place: "-1,address of a picture,0", or "mid,," for the service's own mark. */
    marker: env.VITE_MAP_MARKER ?? 'mid,,',
    /** Longitude and latitude that a map shows until the phone's position is known. */
    centre: env.VITE_MAP_CENTRE ?? '109.02,27.03',
  },
  messaging: {
    /** Where the messaging client keeps its connection. */
    wsUrl: env.VITE_IM_WS_URL ?? '/tessar-im-socket',
    /** The kind of object storage that the messaging server uses for files. */
    objectStorage: env.VITE_IM_OBJECT_STORAGE ?? 'server',
  },
  calls: {
    /**
     * STUN and TURN servers over which phones on two mobile networks reach each other, as JSON text:
     * `'[{"urls": "turn:turn.example.org", "username": "…", "credential": "…"}]'`, with the quotes, and `\$` for a `$`.
     */
    iceServers: JSON.parse(env.VITE_ICE_SERVERS ?? '[]') as RTCIceServer[],
  },
  /** Clients that the sign-in calls of a backend accept, with their secrets. */
  clients: {
    'wechat-worker': env.VITE_WORKER_CLIENT_SECRET ?? '5e27b3c1-9d8a-4f60-8c42-1b7e0d95a3f8',
    andriod: env.VITE_JCZL_CLIENT_SECRET ?? 'c6f1024b-e85a-4b39-9d6e-70a2c4e8f351',
    desktop: env.VITE_DESKTOP_CLIENT_SECRET ?? 'c6f1024b-e85a-4b39-9d6e-70a2c4e8f351',
    'gate-guest': env.VITE_GUEST_CLIENT_SECRET ?? '987654321',
  },
  /** Keys of the texts that travel enciphered: personal QR cards, and the account and password at sign-in. */
  cipherKeys: {
    card: env.VITE_CARD_KEY ?? '9c1d7e52-64af-4b08-a3d9-0f27b6c85e14',
    signIn: env.VITE_SIGN_IN_KEY ?? '4e7a90c3-5b1f-4d',
  },
  /** What the about page leads to: how personal data are treated, and the app in a store for iPhones, where it is in one. */
  privacyPage: env.VITE_PRIVACY_PAGE ?? 'https://www.example.org/privacy',
  storePage: env.VITE_STORE_PAGE ?? '',
  /** The payment app that takes exchanged points. */
  paymentApp: {
    packageName: env.VITE_PAYMENT_PACKAGE ?? 'com.chinatelecom.bestpayclient',
    scheme: env.VITE_PAYMENT_SCHEME ?? 'bestpayclient://',
    appStore: env.VITE_PAYMENT_STORE ?? 'https://apps.example.org/payment',
    /** What its QR code holds, for phones of all kinds. */
    code: env.VITE_PAYMENT_CODE ?? env.VITE_PAYMENT_STORE ?? 'https://apps.example.org/payment',
  },
  /** Signs the addresses of tobacco files for those without an account there; the backend holds the same one. */
  signingKey: env.VITE_SIGNING_KEY ?? '',
  /** The public pages of the volunteers, to which the codes of their activities lead. */
  volunteerPages: env.VITE_VOLUNTEER_PAGES ?? 'https://volunteers.example.org',
  /** The id of the grid that stands where a decision on a person has to name one and there is none. */
  placeholderGrid: env.VITE_PLACEHOLDER_GRID ?? '',
}

export type BackendName = keyof typeof settings.addresses
