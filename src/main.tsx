import '~/foundation/look/theme.css'
