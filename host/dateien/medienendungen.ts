/** Endings of the files that the import takes, in lower case without the dot. */
export const VIDEO_EXT = ['mp4', 'mov', 'mkv', 'avi', 'webm', 'm4v', 'mts', 'mpg', 'mpeg', 'wmv', 'flv'];
export const AUDIO_EXT = ['mp3', 'wav', 'aac', 'm4a', 'flac', 'ogg', 'opus', 'aiff'];
export const IMAGE_EXT = ['jpg', 'jpeg', 'png', 'webp', 'bmp', 'gif', 'tif', 'tiff'];
/** Photos of phones, of which the import makes others: nothing else can show them. */
export const HANDYFOTO_EXT = ['heic', 'heif'];
