namespace Pexa.Client.UI.BattleUI;

public interface IAssetPreloaderEventReceiver
{
    /// <summary>Raised once in a match with the sprites of all items.</summary>
    event Action<IReadOnlyList<FixedString128>>? LoadAssets;

    /// <summary>Raised once for each player of the match, as soon as they are there.</summary>
    event Action<Skin, SocialProfile>? PlayerJoined;
}

public sealed class PreloadAssetEventReceiver : SceneBehaviour, IAssetPreloaderEventReceiver
{
    public event Action<IReadOnlyList<FixedString128>>? LoadAssets;
    public event Action<Skin, SocialProfile>? PlayerJoined;

    public void PreloadAssets(IReadOnlyList<FixedString128> assets) => LoadAssets?.Invoke(assets);

    public void AnnouncePlayer(in Skin skin, in SocialProfile profile) => PlayerJoined?.Invoke(skin, profile);
}
