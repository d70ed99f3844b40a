import { watch } from 'vue'
import { store } from './store'

/** Resolves once the user is signed in to messaging: after a restart of the app its pages are there before that. */
export const signedIn = async () => {
  const userID = () => store.storeAuthData.userID
  if (!userID()) await new Promise((resolve) => watch(userID, resolve, { once: true }))
}
