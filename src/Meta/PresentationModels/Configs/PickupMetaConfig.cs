namespace Pexa.Meta.PresentationModels;

/// <param name="Rotation">Degrees.</param>
public readonly record struct PickupMetaData(Vector3 Position, Vector3 Rotation, float Scale);

/// <summary>Position, rotation and scale of pickups in front of the menus' camera.</summary>
public sealed class PickupMetaConfig
{
    /// <summary>Settings of the pickups, by their id in the item table.</summary>
    public Dictionary<int, ItemData> Data = [];

    /// <summary>Emits only on subscription, since the settings don't change while the game runs.</summary>
    public IObservable<Unit> OnUpdate => Observable.Never<Unit>().StartWith(Unit.Default);

    public PickupMetaData GetPickupData(int itemType, int skinId)
    {
        var item = Data.GetValueOrDefault(itemType);
        var placement = item?.SkinOverrides.GetValueOrDefault(skinId) ?? item ?? new Placement();
        return new PickupMetaData(placement.Position, placement.Rotation, placement.Scale);
    }

    public class Placement
    {
        public Vector3 Position;
        public Vector3 Rotation;
        public float Scale = 1;
    }

    public sealed class ItemData : Placement
    {
        public Dictionary<int, Placement> SkinOverrides = [];
    }
}
