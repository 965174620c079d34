import './vampir.css';
import { VampirRolePortrait } from './VampirRolePortrait.tsx';

/** Its picture in the picker. */
export const VampirPreview = () => (
  <span className="vampir-preview">
    <VampirRolePortrait role="koylu" size={34} />
    <VampirRolePortrait role="vampir" size={50} />
    <VampirRolePortrait role="doktor" size={34} />
  </span>
);
