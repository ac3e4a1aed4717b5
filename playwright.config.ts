import { defineConfig } from '@playwright/test'

export default defineConfig({
  testDir: 'e2e',
  globalSetup: './scripts/build.mjs',
  fullyParallel: true,
  forbidOnly: true,
  // a busy machine may lose a race that no teacher would; scripts/test.mjs names such tests
  retries: 1,
  workers: '75%',
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: { actionTimeout: 10_000 },
  outputDir: 'test-results',
})
