import '~/foundation/look/theme.css'
import { createRoot } from 'react-dom/client'
import { KitPage } from './KitPage'
import { installSampleHost } from './sample-host'

installSampleHost()
const root = document.getElementById('root')
if (root) createRoot(root).render(<KitPage />)
