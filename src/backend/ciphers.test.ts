/*
 * Pins both key pairs to fixed ciphertexts in each direction, so a change of key, mode or padding
 * shows up.
 */
import { expect, test } from 'vitest'
import { decrypt, encrypt, loginDecrypt, loginEncrypt } from './ciphers'

const card = '{"idCard":"990821198001011234","name":"李明华"}'

test.each([
  [
    'card',
    { encrypt, decrypt },
    {
      '': 'zHavFau6XA7JEj+zH8/jXg==',
      '13800030006': 'dCwzpmI+y1iksX5Snbhg8Q==',
      [card]: 'RbU+1YmUk6DgQn3uKMPHQ8srw4IXbMH18lNcYxMc7QutAsAHH1oFEEXsSvi/Y8XKDshc1bl+6TDx9TFghOt5cg==',
    },
  ],
  [
    'sign-in',
    { encrypt: loginEncrypt, decrypt: loginDecrypt },
    { '': '7UcfxL9HBtDcqD9MlTz2Lw==', '13800030006': 'mJAgBRuyrnpPh9cQfBlchA==' },
  ],
])('the %s key gives fixed texts, there and back', (_, pair, texts) => {
  for (const [plain, cipher] of Object.entries(texts)) {
    expect(pair.encrypt(plain)).toBe(cipher)
    expect(pair.decrypt(cipher)).toBe(plain)
  }
  // Sixteen bytes fill a block, so PKCS7 adds a whole second block that `decrypt` must strip.
  expect(pair.decrypt(pair.encrypt('x'.repeat(16)))).toBe('x'.repeat(16))
})

// The first two fail the Base64 pattern, the third gives 9 bytes and no whole block, the last has
// the other key.
test.each(['', '李明华', 'mJAgBRuyrnpP', loginEncrypt(card)])('%j is no card', (text) => {
  expect(decrypt(text)).toBeUndefined()
})
