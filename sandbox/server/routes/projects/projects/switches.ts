import { defineSwitch } from '../../../trouble/switch'

/** Adds projects, each with its channel, until there are as many. Their codes begin with "C". */
export const growProjects = defineSwitch<{ count: number }>('projects/grow')
