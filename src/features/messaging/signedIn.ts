import { until } from '@/kit/until'
import { store } from './store'

/** Resolves once the user is signed in to messaging: after a restart of the app its pages are there before that. */
export const signedIn = () => until(() => store.storeAuthData.userID)
