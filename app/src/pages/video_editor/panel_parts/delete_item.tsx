/*
 * Fixes the icon and title of a delete button; its owner supplies the action.
 */
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'

export const DeleteItem = ({ onTap }: { readonly onTap: () => void }) => (
  <SecondItem icon="video_editor_delete_white_normal_icon" title="删除" onTap={onTap} />
)
