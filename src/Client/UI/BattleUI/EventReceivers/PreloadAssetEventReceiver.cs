namespace Pexa.Client.UI.BattleUI;

public interface IAssetPreloaderEventReceiver
{
    /// <summary>Raised once in a match with the sprites of all items.</summary>
    event Action<IReadOnlyList<FixedString128>>? LoadAssets;
}

public sealed class PreloadAssetEventReceiver : SceneBehaviour, IAssetPreloaderEventReceiver
{
    public event Action<IReadOnlyList<FixedString128>>? LoadAssets;

    public void PreloadAssets(IReadOnlyList<FixedString128> assets) => LoadAssets?.Invoke(assets);
}
