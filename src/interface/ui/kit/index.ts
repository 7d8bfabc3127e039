/** The pieces that every page of the desk is made of. The gallery shows them all. */
export { Badge, Keys, type Tone } from './Badge.tsx';
export { Button, IconButton } from './Button.tsx';
export { Card } from './Card.tsx';
export { type Choice, Choices, moveWithArrows, TabBar, Tabs } from './Choices.tsx';
export { classes } from './classes.ts';
export { Dialog } from './Dialog.tsx';
export { Field, TextField } from './Field.tsx';
export { Columns, Hint, Page, Row, Section, Stack } from './Layout.tsx';
export { Notice } from './Notice.tsx';
export { Progress } from './Progress.tsx';
export { type Option, Select } from './Select.tsx';
export { Slider } from './Slider.tsx';
export { Empty, Failure, Loading } from './States.tsx';
export { TextArea } from './TextArea.tsx';
export { Toggle, ToggleRow } from './Toggle.tsx';
