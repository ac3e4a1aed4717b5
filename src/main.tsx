import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { QorCommonDefine } from './common/qor_common_define'
import { MyApp } from './app/my_app'
import './kit/theme.css'

QorCommonDefine.installPalette(document.documentElement)
const root = document.querySelector('#app')
if (!root) throw new Error('The page has no place for the app.')
createRoot(root).render(
  <StrictMode>
    <MyApp />
  </StrictMode>,
)
