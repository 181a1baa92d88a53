/*
 * Loads a texture when it is first read and keeps a registry informed of the one in use. The
 * getter loads through the setter, which releases the old registration before it stores the new
 * texture. The setter registers textures only from OnAwake on, and OnDestroyed releases the last
 * one.
 */
namespace Kestro.UI.Base;

/// <summary>Does for whole textures what <see cref="ImageWrapper"/> does for sprites.</summary>
public abstract class RawImageWrapper : RawImage, ISerializedImage
{
    Texture? _registered;
    bool _awakeWork;

    public string imagePath { get; set; } = "";
    public string imageName { get; set; } = "";
    public Sprite? sprite { get; set; }
    public bool deleteOnBuild { get; set; }

    public Texture? texture
    {
        get
        {
            if (imagePath != "" && Texture == null)
                texture = LoadTexture(imagePath);
            return Texture;
        }
        set
        {
            ReleaseTexture();
            Texture = value;
            if (_awakeWork)
                RegisterTexture(value);
        }
    }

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
    protected abstract Texture? LoadTexture(string path);

    protected override void OnAwake()
    {
        _awakeWork = true;
        // Reading the property may already load and register the texture; RegisterTexture then
        // does nothing because _registered is set.
        RegisterTexture(texture);
    }

    protected override void OnDestroyed() => ReleaseTexture();
}
