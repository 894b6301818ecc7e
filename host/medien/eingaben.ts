import { dirname, isAbsolute } from 'node:path';
import { dateistand, nachsehen } from '../dateien/nachsehen.ts';

/** Only these are opened, whatever a playlist or a project from elsewhere names. */
const PROTOKOLLE = ['-protocol_whitelist', 'file'];

/**
 * What a file of the user's may be, by ffmpeg's names. It goes by the content, whatever the ending says: a playlist
 * called "film.mp4" would pull other files of the user's into the film, or never end. So no format that names further
 * files stands here.
 */
export const FORMATE = [
  // Films
  'mov,matroska,avi,asf,flv,live_flv,mpeg,mpegts,mxf,ogg,nut,gxf,wtv,rm,nsv,swf,r3d,dv,ivf,obu,av1,h261,h263,h264',
  'hevc,vvc,evc,m4v,mpegvideo,mjpeg,vc1,vc1test,dirac,dnxhd,cavsvideo,avs2,avs3,apv,yuv4mpegpipe',
  'dhav,pva,lxf,mlv,cine,mjpeg_2000',
  // Sound
  'wav,w64,aiff,caf,au,mp3,aac,loas,flac,ac3,ac4,eac3,truehd,mlp,dts,dtshd,amr,amrnb,amrwb,ape,wv,tta,tak,mpc,mpc8',
  'voc,xwma,dsf,iff,aa,aax,gsm,oma,sbc,spdif,iamf,sox,shn',
  // Pictures
  'image2,gif,gif_pipe,apng,webp_anim,jpegxl_anim,ico,fits,bmp_pipe,dds_pipe,dpx_pipe,exr_pipe,hdr_pipe,j2k_pipe,jpeg_pipe',
  'jpegls_pipe,jpegxs_pipe,jpegxl_pipe,pam_pipe,pbm_pipe,pcx_pipe,pfm_pipe,pgm_pipe,phm_pipe,png_pipe,ppm_pipe,psd_pipe',
  'qoi_pipe,sgi_pipe,sunrast_pipe,tiff_pipe,webp_pipe,xbm_pipe,xpm_pipe,xwd_pipe',
].join(',');

/** Still images whose name reads like a numbered series, as "Foto%20der%20Oma.jpg" does. */
const SCHEINBARE_SERIE = /%\d*d.*\.(jpe?g|png|webp|bmp|tiff?)$/i;

async function eingabe(quelle: string, vorher: readonly string[]): Promise<string[]> {
  const formatStelle = vorher.lastIndexOf('-f');
  const format = formatStelle < 0 ? undefined : vorher[formatStelle + 1];
  if (format === 'lavfi' || (format === 'rawvideo' && quelle === '-')) return ['-i', quelle];
  // The folder of a series stands for its pictures, whose names only ffmpeg makes up.
  const ordner = format === 'image2' && isAbsolute(quelle) ? await nachsehen(dirname(quelle)) : null;
  const serie = ordner?.isDirectory() && !(await nachsehen(quelle))?.isFile();
  if (serie) return [...PROTOKOLLE, '-i', quelle];
  await dateistand(quelle);
  return [
    ...PROTOKOLLE,
    // Where the host names the format itself, nothing is guessed.
    ...(format === undefined && !vorher.includes('-format_whitelist') ? ['-format_whitelist', FORMATE] : []),
    ...(SCHEINBARE_SERIE.test(quelle) ? ['-pattern_type', 'none'] : []),
    ...['-i', quelle],
  ];
}

/**
 * The arguments of a run with every input checked: only absolute paths of files on this machine get
 * through, since an address or a "concat:" text in a foreign project would be opened as well.
 * Generated sources (`-f lavfi`), picture series (`-f image2`) and raw pictures (`-f rawvideo -i -`) are the host's own.
 */
export async function mitSicherenEingaben(argumente: readonly string[]): Promise<string[]> {
  const sicher: string[] = [];
  let beginn = 0;
  for (let i = 0; i < argumente.length; i += 1) {
    if (argumente[i] !== '-i') {
      sicher.push(argumente[i]!);
      continue;
    }
    sicher.push(...(await eingabe(argumente[i + 1] ?? '', argumente.slice(beginn, i))));
    i += 1;
    beginn = i + 1;
  }
  return sicher;
}
