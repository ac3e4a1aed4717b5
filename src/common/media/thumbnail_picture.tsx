/** A small picture over its placeholder, which stays when the picture doesn't come. The tile lays them out. */
export function ThumbnailPicture({ url }: { url: string | undefined }) {
  return (
    <>
      <img src="images/image_placeholder.svg" alt="" />
      {url && (
        <img
          key={url}
          src={url}
          alt=""
          loading="lazy"
          decoding="async"
          onError={(event) => (event.currentTarget.style.display = 'none')}
        />
      )}
    </>
  )
}
