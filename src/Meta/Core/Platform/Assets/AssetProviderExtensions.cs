/*
 * Adds JSON and sprite loading on top of any IAssetsProvider. Both atlas methods search through
 * FindSprite, which logs what is missing, and they fall back to the placeholder image, so that a
 * missing picture doesn't stop a screen.
 */
using Engine.Rendering;
using Engine.UI;
using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Assets;

public static class AssetProviderExtensions
{
    public const string NO_IMAGE_SPRITE_PATH = "Sprites/no_image.png";

    /// <summary>Reads a JSON file. An empty file gives the default value; an invalid file too, but logs an
    /// error.</summary>
    public static T? LoadJson<T>(this IAssetsProvider provider, string path)
    {
        var text = provider.LoadText(path);
        try
        {
            return string.IsNullOrWhiteSpace(text) ? default : JsonConvert.DeserializeObject<T>(text);
        }
        catch (JsonException error)
        {
            Log.Error($"Error GetLoadJson [{error.Message}]");
            return default;
        }
    }

    /// <summary>
    /// The placeholder must exist, because it is the last fallback and its result isn't checked for
    /// null.
    /// </summary>
    public static Sprite LoadNoImage(this IAssetsProvider provider) =>
        provider.LoadAsset<Sprite>(NO_IMAGE_SPRITE_PATH)!;

    public static Sprite LoadSpriteFromAtlas(this IAssetsProvider provider, string atlasPath, string spriteName) =>
        FindSprite(provider.LoadAsset<SpriteAtlas>(atlasPath), atlasPath, spriteName) ?? provider.LoadNoImage();

    /// <summary>
    /// Defer starts the load on subscription, so an observable that nobody subscribes to loads
    /// nothing.
    /// </summary>
    public static IObservable<Sprite> LoadSpriteFromAtlasAsync(
        this IAssetsProvider provider,
        string atlasPath,
        string spriteName
    ) =>
        Observable
            .Defer(() => provider.LoadAssetAsync<SpriteAtlas>(atlasPath))
            .Select(atlas => FindSprite(atlas, atlasPath, spriteName) ?? provider.LoadNoImage());

    static Sprite? FindSprite(SpriteAtlas? atlas, string atlasPath, string spriteName)
    {
        // Only the last part of a sprite's name is compared, with case: "gold" finds "Icons/gold".
        // If several match, the first is used.
        var sprite = atlas?.Sprites.FirstOrDefault(candidate => Path.GetFileName(candidate.Name) == spriteName);
        if (atlas == null)
            Log.Once(LogLevel.Error, $"[Missing Asset] Couldn't find requested atlas at path {atlasPath}");
        else if (sprite == null)
            Log.Once(LogLevel.Error, $"[Missing Asset] Couldn't find sprite {spriteName} in atlas {atlasPath}");
        return sprite;
    }
}
