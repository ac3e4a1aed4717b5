/*
 * Reopens one student's classwork and checks that a hasty double click sends a single request.
 */
import { expect, test } from '../fixtures'
import { startAtClassworkReopening } from '../pages/reopen'

test('classwork is reopened for a student who handed in on a tablet', async ({ app, school }) => {
  await startAtClassworkReopening(app)
  await app.shows('已绑定答题卡')
  const rows = app.screen.getByRole('row')
  const active = app.screen.getByRole('cell').getByRole('button', { disabled: false })
  await expect(active).toHaveCount(4)
  await app.button('学号').click()
  // The second click turns the order round; row 0 is the header, so row 1 is the first student.
  await app.button('学号').click()
  await expect(rows.nth(1)).toContainText('35')

  await active.first().click()
  await expect(app.alert('可继续作答，再次提交后，需重新批阅')).toBeVisible()
  // Tap and check are repeated together until a tap beside the dialog has closed it.
  await expect(async () => {
    await app.page.mouse.click(20, 800)
    await expect(app.alert('可继续作答')).toBeHidden({ timeout: 500 })
  }).toPass()
  await active.last().click()
  await app.button('确认重开').dblclick()
  await expect(active).toHaveCount(3)
  // After the reopening the list is back in its unsorted order.
  await expect(app.screen.getByRole('columnheader', { name: '学号' })).toHaveAttribute(
    'aria-sort',
    'none',
  )
  expect(await school.requests('revertStuClasswork')).toHaveLength(1)
})
