import type { ReactNode } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { ChoiceRow, Slider, type SliderProps, Switch } from '../kit/index.ts';
import './settings-frame.css';

interface SettingsHeaderProps {
  /** The title of the page. */
  children: ReactNode;
  hint?: ReactNode;
  /** At the right of the title. */
  action?: ReactNode;
}

export const SettingsHeader = ({ children, hint, action }: SettingsHeaderProps) => (
  <header className="settings-header">
    <div>
      <h2>{children}</h2>
      {action}
    </div>
    {hint && <p className="kit-hint">{hint}</p>}
  </header>
);

interface SettingsGroupProps {
  title: string;
  hint?: ReactNode;
  children: ReactNode;
  className?: string;
}

export const SettingsGroup = ({ title, hint, children, className }: SettingsGroupProps) => (
  <section className={joinClassNames('settings-group', className)}>
    <h3 className="settings-caps">{title}</h3>
    {hint && <p className="kit-hint">{hint}</p>}
    {children}
  </section>
);

interface SettingsSectionCardProps {
  title: string;
  hint?: ReactNode;
  /** For what can't be taken back. */
  danger?: boolean;
  children: ReactNode;
}

/** A section with a ground of its own: it is saved by itself, or dangerous. */
export const SettingsSectionCard = ({ title, hint, danger, children }: SettingsSectionCardProps) => (
  <section className={joinClassNames('settings-card', danger && 'danger')}>
    <h3>{title}</h3>
    {hint && <p className="kit-hint">{hint}</p>}
    {children}
  </section>
);

interface SettingRowProps {
  title: ReactNode;
  hint?: ReactNode;
  control: ReactNode;
  /** Dims the row; the control has a property of its own. */
  disabled?: boolean;
  /** The control's id, where the title is its label. */
  htmlFor?: string;
}

/** One setting: what it does, and its control at the right, or below where there is no room. */
export const SettingRow = ({ title, hint, control, disabled, htmlFor }: SettingRowProps) => (
  <div className={joinClassNames('setting-row', disabled && 'disabled')}>
    <div className="about">
      {htmlFor === undefined ? <strong>{title}</strong> : <label htmlFor={htmlFor}>{title}</label>}
      {hint && <p className="kit-hint">{hint}</p>}
    </div>
    {control}
  </div>
);

interface SwitchRowProps {
  title: string;
  hint?: ReactNode;
  checked: boolean;
  onChange(next: boolean): void;
  disabled?: boolean;
}

/** A setting that is on or off. */
export const SwitchRow = ({ title, hint, checked, onChange, disabled }: SwitchRowProps) => (
  <SettingRow
    title={title}
    hint={hint}
    disabled={disabled}
    control={<Switch label={title} checked={checked} onChange={onChange} disabled={disabled} />}
  />
);

interface SliderRowProps extends SliderProps {
  title: ReactNode;
  hint?: ReactNode;
}

/** A setting with a slider, which takes the whole width. */
export const SliderRow = ({ title, hint, ...slider }: SliderRowProps) => (
  <div className={joinClassNames('setting-row slider', slider.disabled && 'disabled')}>
    <div className="about">
      <strong>{title}</strong>
      {hint && <p className="kit-hint">{hint}</p>}
    </div>
    <Slider {...slider} />
  </div>
);

interface RadioListProps<Value extends string> {
  value: Value;
  onChange(value: NoInfer<Value>): void;
  options: readonly { value: Value; label: ReactNode; hint?: ReactNode; disabled?: boolean }[];
  /** The accessible name of the group. */
  label: string;
}

/** Choices that need a word of explanation, one below the other. */
export const RadioList = <Value extends string>({
  value,
  onChange,
  options,
  label,
}: RadioListProps<Value>) => (
  <div role="radiogroup" aria-label={label} className="radio-list">
    {options.map((option) => (
      <ChoiceRow
        key={option.value}
        kind="radio"
        checked={option.value === value}
        label={option.label}
        hint={option.hint}
        disabled={option.disabled}
        onSelect={() => onChange(option.value)}
      />
    ))}
  </div>
);
