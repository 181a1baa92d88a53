namespace Kestro.SpriteAtlasPlayer;

using Engine;

/// <summary>Holds one loaded atlas at a time.</summary>
public interface ISpriteAtlasHolder
{
    /// <summary>The loaded atlas; null while none is loaded.</summary>
    IObservable<SpriteAtlas?> currentAtlas { get; }

    void SwitchAtlas(string resourcePath);
    void UnloadAtlas();
}

public sealed class SpriteComparer : IComparer<Sprite>
{
    public static readonly SpriteComparer Instance = new();

    public int Compare(Sprite? x, Sprite? y) => string.Compare(x?.Name, y?.Name, StringComparison.CurrentCulture);
}

/// <summary>Passes the sprites of an atlas to the <see cref="SpriteAtlasPlayer"/> on its object as frames, in the order
/// of their names.</summary>
public class SpriteAtlasPlayerController : SceneBehaviour
{
    ISpriteAtlasHolder _spriteAtlasHolder = null!;
    SpriteAtlasPlayer _spriteAtlasPlayer = null!;
    Image _image = null!;

    /// <summary>Whether the frames are trimmed, each to its own size, and are kept in position by their
    /// pivots.</summary>
    public bool useSpriteTrimming;
    public int maxSpritesInSequence = 300;

    /// <summary>Sets the holder of the atlas. This must be called before the controller wakes up.</summary>
    public void Init(ISpriteAtlasHolder spriteAtlasHolder)
    {
        _spriteAtlasHolder = spriteAtlasHolder;
        _spriteAtlasPlayer = Object.GetOrAdd<SpriteAtlasPlayer>();
        _image = Object.GetOrAdd<Image>();
        _spriteAtlasPlayer.play = false;
        if (!useSpriteTrimming)
        {
            _image.KeepsAspect = true;
            return;
        }
        _image.UsesSpriteMesh = true;
        _spriteAtlasPlayer.onSpriteSwitch += sprite =>
        {
            _image.SetNativeSize();
            _image.Rect.Pivot = sprite.Pivot / sprite.Size;
        };
    }

    /// <summary>Requests another atlas. The image stays hidden until the holder has loaded it.</summary>
    public void SwitchAtlas(string resourcePath)
    {
        _image.Enabled = false;
        Show(null);
        _spriteAtlasHolder.SwitchAtlas(resourcePath);
    }

    protected override void OnAwake() => _spriteAtlasHolder.currentAtlas.Subscribe(Show).EndWith(this);

    void Show(SpriteAtlas? atlas)
    {
        var player = _spriteAtlasPlayer;
        player.sprites = [.. (atlas?.Sprites ?? []).Take(maxSpritesInSequence).Order(SpriteComparer.Instance)];
        player.firstFrame = 0;
        player.lastFrame = player.sprites.Length - 1;
        player.play = atlas != null;
        if (atlas == null)
            player.ClearSprite();
        else
        {
            _image.Enabled = true;
            player.Restart();
        }
    }
}
