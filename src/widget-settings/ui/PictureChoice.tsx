import { useId } from 'preact/hooks';
import type { Option } from '../../interface/ui/kit/index.ts';
import { type Gallery, pictureIn } from '../choicePictures.ts';
import styles from './PictureChoice.module.css';

interface PictureChoiceProps {
  /** What is chosen here. */
  readonly title: string;
  readonly gallery: Gallery;
  readonly options: readonly Option[];
  readonly value: string;
  onChange(value: string): void;
}

/** One of several, chosen by a look at them. What has no picture stands below in words. */
export function PictureChoice(props: PictureChoiceProps) {
  const { title, gallery, options, value, onChange } = props;
  const name = useId();
  const chosen = gallery.chosenBy?.(value) ?? value;
  const choices = options.map(([own, label]) => {
    const picture = pictureIn(gallery, own);
    const choice = (
      <label key={own} title={picture && label}>
        <input
          type="radio"
          name={name}
          aria-label={label}
          checked={own === chosen}
          onChange={() => onChange(own)}
        />
        {picture && (
          <span style={{ aspectRatio: gallery.shape }}>
            <img
              src={picture.url}
              alt=""
              loading="lazy"
              style={picture.crop ?? {}}
              data-cropped={picture.crop !== undefined}
            />
          </span>
        )}
        {picture?.caption ?? label}
      </label>
    );
    return { picture, choice };
  });
  const chosenFrom = (withPicture: boolean) =>
    choices.flatMap(({ picture, choice }) =>
      (picture !== undefined) === withPicture ? choice : [],
    );
  return (
    <div role="radiogroup" aria-label={title} class={styles.choice}>
      <div class={styles.pictures}>{chosenFrom(true)}</div>
      <div class={styles.words}>{chosenFrom(false)}</div>
    </div>
  );
}
