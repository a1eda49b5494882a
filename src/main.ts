/*
 * Loads the theme's styles, then starts the app.
 */
import './app/theme.css'
import { createAppInstance } from './app/create'

void createAppInstance()
