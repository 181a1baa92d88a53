namespace Pexa.Client.UI.BattleUI;

public interface IEquippedItemInfoEventReceiver
{
    /// <summary>Raised at each update, even if nothing has changed.</summary>
    event Action<ItemModel>? CurrentItem;
}

public sealed class EquippedItemInfoEventReceiver : SceneBehaviour, IEquippedItemInfoEventReceiver
{
    public event Action<ItemModel>? CurrentItem;

    public void SetItemInfo(in ItemModel data) => CurrentItem?.Invoke(data);

    public void ResetInfo() => SetItemInfo(default);
}
