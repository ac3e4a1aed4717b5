import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts'],
    environment: 'node',
    testTimeout: 20_000,
    setupFiles: ['src/test_setup.ts'],
    restoreMocks: true,
    // the app tells the console of every request that a test lets fail
    silent: 'passed-only',
  },
})
