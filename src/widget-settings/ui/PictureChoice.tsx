/*
 * Offers the options of a setting as tiles, with a picture where the gallery has one. The sort
 * puts pictures first and is stable, so each half keeps the order of the options: a without a
 * picture, then b and c with one, become b, c, a. Picture tiles carry their label as title and
 * accessible name, since the image itself has an empty alt.
 */
import { type Option, Tiles } from '../../interface/ui/kit/index.ts';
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
  // The gallery may translate the stored value into the id of a tile. If the result is not among
  // the options, no tile is selected; the value itself is left as it is.
  const chosen = gallery.chosenBy?.(value) ?? value;
  const choices = options.map(([id, label]) => ({ id, label, picture: pictureIn(gallery, id) }));
  return (
    <div class={styles.choice}>
      <Tiles
        label={title}
        choices={choices
          .toSorted((a, b) => Number(!a.picture) - Number(!b.picture))
          .map(({ id, label, picture }) => ({
            id,
            button: picture ? { title: label, 'aria-label': label } : {},
            label: picture ? (
              <>
                <span style={{ aspectRatio: gallery.shape }}>
                  <img
                    src={picture.url}
                    alt=""
                    loading="lazy"
                    style={picture.crop ?? {}}
                    data-cropped={picture.crop !== undefined}
                  />
                </span>
                {picture.caption}
              </>
            ) : (
              label
            ),
          }))}
        selected={options.some(([id]) => id === chosen) ? chosen : undefined}
        onSelect={onChange}
      />
    </div>
  );
}
