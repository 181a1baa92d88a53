namespace Kestro.UI.Base;

/// <summary>An image that knows the path its picture is loaded from.</summary>
public interface ISerializedImage
{
    string imagePath { get; set; }
    string imageName { get; set; }
    Sprite? sprite { get; set; }
    Texture? texture { get; set; }
    bool deleteOnBuild { get; set; }
}

/// <summary>An image that loads its sprite when the sprite is first read. It tells a registry which texture it uses,
/// with one removal for each addition.</summary>
public abstract class ImageWrapper : Image, ISerializedImage
{
    Texture? _registered;
    bool _awakeWork;

    public string imagePath { get; set; } = "";

    /// <summary>Name of the sprite within the atlas at <see cref="imagePath"/>; empty when the path names a
    /// sprite.</summary>
    public string imageName { get; set; } = "";
    public Texture? texture { get; set; }
    public bool deleteOnBuild { get; set; }

    public Sprite? sprite
    {
        get
        {
            LoadImage();
            return Sprite;
        }
        set
        {
            if (value == Sprite)
                return;
            ReleaseTexture();
            Sprite = value;
            if (_awakeWork)
                RegisterTexture(value?.Texture);
        }
    }

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(Math.Clamp(value, 0, 1));
    }

    public void GlobalLoadSprite(string atlasPath, string spriteName) =>
        sprite = LoadSpriteFromAtlas(atlasPath, spriteName);

    public void RegisterTexture(Texture? used)
    {
        if (_registered == null && used != null)
            AddTextureToRegistry(_registered = used);
    }

    public void ReleaseTexture()
    {
        if (_registered != null)
            RemoveTextureFromRegistry(_registered);
        _registered = null;
    }

    protected abstract void AddTextureToRegistry(Texture used);
    protected abstract void RemoveTextureFromRegistry(Texture used);
    protected abstract Sprite? LoadSprite(string path);
    protected abstract Sprite? LoadSpriteFromAtlas(string path, string name);

    protected override void OnAwake()
    {
        _awakeWork = true;
        RegisterTexture(sprite?.Texture);
    }

    protected override void OnDestroyed() => ReleaseTexture();

    void LoadImage()
    {
        if (imagePath != "" && Sprite == null)
            sprite = imageName == "" ? LoadSprite(imagePath) : LoadSpriteFromAtlas(imagePath, imageName);
    }
}
