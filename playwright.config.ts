import { defineConfig } from '@playwright/test'

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  forbidOnly: true,
  workers: 6,
  timeout: 30_000,
  expect: { timeout: 7_000 },
  outputDir: 'test-results',
})
