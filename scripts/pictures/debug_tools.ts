/** Marks of the debug panel and its tools. */

import { colours, glyph, glyphs, type Picture } from './picture.ts'

export const debugTools: readonly Picture[] = [
  ...glyphs(
    { colour: '#000000' },
    {
      'debug_tools/back.png': ['chevron-left', 24],
      'debug_tools/web_server.png': ['laptop', 40],
      'debug_tools/eye.png': ['eye', 16, 16],
      'debug_tools/bug.png': ['bug', 44],
      'debug_tools/app_info.png': ['layout-grid', 36],
      'debug_tools/device_info.png': ['smartphone', 36],
      'debug_tools/user_info.png': ['square-user-round', 36],
      'debug_tools/app_state.png': ['chart-pie', 36],
      'debug_tools/file_explorer.png': ['folder-open', 36],
      'debug_tools/frame_times.png': ['zap', 36],
      'debug_tools/ui_gallery.png': ['palette', 36],
      'debug_tools/leak_check.png': ['droplet', 36],
      'debug_tools/fps_viewer.png': ['film', 36],
      'debug_tools/server_config.png': ['monitor-smartphone', 36],
      'debug_tools/http_capture.png': ['radio-tower', 36],
      'debug_tools/http_proxy.png': ['waypoints', 36],
      'debug_tools/js_bridge.png': ['cable', 36],
      'debug_tools/clear.png': ['trash-2', 24],
      'debug_tools/refresh.png': ['refresh-cw', 24],
      'debug_tools/network.png': ['wifi', 24],
    },
  ),
  ...glyphs(
    { colour: colours.muted },
    {
      'debug_tools/edit.png': ['pencil', 24, 18],
      'debug_tools/folder.png': ['folder', 24],
      'debug_tools/file.png': ['file', 24],
    },
  ),
  ...glyphs(
    { colour: colours.white },
    {
      'ic_download.png': ['download', 24],
      'ic_cancel_big@3x.png': ['x', 24],
    },
  ),
  {
    file: 'debug_tools/start.png',
    size: [24, 24],
    drawing: glyph('play', { size: 20, colour: '#4CAF50', fill: '#4CAF50' }),
  },
  {
    file: 'debug_tools/stop.png',
    size: [24, 24],
    drawing: glyph('square', { size: 20, colour: '#F44336', fill: '#F44336' }),
  },
]
