using Engine.Rendering;

namespace Pexa.Meta.Platform.Notifications;

/// <summary>Loads the images of reminders.</summary>
public interface INotificationSpriteProvider
{
    Sprite GetSpriteFromAtlas(string atlasPath, string spriteName);
    Sprite GetSprite(string path);
    void UnloadSprite(Sprite sprite);
}

public sealed class NotificationSpriteProvider(
    IAssetsProvider assets,
    ISpriteRepository sprites,
    ISpriteUnloader unloader
) : INotificationSpriteProvider
{
    public Sprite GetSpriteFromAtlas(string atlasPath, string spriteName) =>
        assets.LoadSpriteFromAtlas(atlasPath, spriteName);

    public Sprite GetSprite(string path) => sprites.Get(path);

    public void UnloadSprite(Sprite sprite) => unloader.Unload(sprite);
}
