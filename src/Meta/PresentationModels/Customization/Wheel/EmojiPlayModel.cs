namespace Pexa.Meta.PresentationModels;

/// <summary>An emoji in its speech bubble.</summary>
public interface IEmojiPlayModel
{
    EmojiImagePresentationModel Image { get; }
    bool Loop { get; }
}

public class EmojiPlayModel(EmojiImagePresentationModel image, bool loop) : IEmojiPlayModel
{
    public EmojiImagePresentationModel Image => image;
    public bool Loop => loop;
}

/// <param name="Rotation">Rotation of the camera, so that the emoji faces it.</param>
public readonly record struct EmojiCoreData(Vector3 Position, Quaternion Rotation);

/// <summary>An emoji that floats over a hero in a match.</summary>
public interface IEmojiCorePlayModel : IEmojiPlayModel, IPoolablePresentationModel, IDisposable
{
    IReadOnlyReactiveProperty<EmojiCoreData> Position { get; }
    void UpdatePosition(Vector3 position, Quaternion rotation);
}

public sealed class EmojiCorePlayModel(EmojiImagePresentationModel image, bool loop)
    : EmojiPlayModel(image, loop),
        IEmojiCorePlayModel
{
    readonly ReactiveProperty<EmojiCoreData> _position = new();

    public PoolableComponentType Type => PoolableComponentType.CoreEmoji;
    public IReadOnlyReactiveProperty<EmojiCoreData> Position => _position;

    public void UpdatePosition(Vector3 position, Quaternion rotation) => _position.SetAndTell(new(position, rotation));

    public void Dispose() => _position.Dispose();
}
