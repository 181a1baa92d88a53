using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Loads a sprite in the background and shows a placeholder meanwhile. A newer request replaces an older one.
/// </summary>
public sealed class AsyncImageLoader : UIElementBase
{
    readonly SerialDisposable _loading = new();
    ISpriteRepository _spriteRepository = null!;

    public Image Image { get; set; } = null!;
    public SceneObject? Preloader { get; set; }

    /// <summary>Whether loading starts one frame later, so that items which scroll past quickly load nothing.</summary>
    public bool NextFrame { get; set; } = true;

    public void SetDependencies(ISpriteRepository spriteRepository) => _spriteRepository = spriteRepository;

    public void LoadSpriteByPath(string spritePath)
    {
        Show(null);
        var start = NextFrame ? Streams.NextFrame() : Observable.Return(Unit.Default);
        _loading.Disposable = start.SelectMany(_ => _spriteRepository.GetAsync(spritePath)).Subscribe(Show);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _loading.Disposable = null;
    }

    void Show(Sprite? sprite)
    {
        Image.Sprite = sprite;
        Image.Enabled = sprite != null;
        Preloader?.Active = sprite == null;
    }
}
