using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.Presenters.Common;

/// <summary>An image whose sprite is set by a path.</summary>
public class ExtendedImage : Image
{
    ISpriteRepository _spriteRepository = null!;
    Vector3? _scale;

    public void SetDependencies(ISpriteRepository spriteRepository) => _spriteRepository = spriteRepository;

    public void LoadSpriteByPath(string? spritePath) =>
        Sprite = string.IsNullOrEmpty(spritePath) ? null : _spriteRepository.Get(spritePath);

    /// <summary>Sets the sprite. Without a path the image is disabled, while its object stays active.</summary>
    public void LoadSpriteByPathOrDisable(string? spritePath)
    {
        Enabled = !string.IsNullOrEmpty(spritePath);
        LoadSpriteByPath(spritePath);
    }

    /// <summary>Sets the sprite. Without a path the image's object is hidden.</summary>
    public void LoadSpriteByPathAndActive(string? spritePath)
    {
        Object.Active = !string.IsNullOrEmpty(spritePath);
        LoadSpriteByPath(spritePath);
    }

    public void FlipX() => Rect.Scale = (_scale ??= Rect.Scale) * new Vector3(-1, 1, 1);

    public void ResetScale() => Rect.Scale = _scale ??= Rect.Scale;
}
