import { defineConfig } from '@playwright/test'

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: true,
  workers: 6,
  timeout: 60_000,
  expect: { timeout: 10_000 },
  outputDir: 'test-results',
})
