using static Pexa.EngineConstants;

namespace Pexa.Extensions;

/// <summary>Layer masks as sets. A mask can be walked with <c>foreach</c>: its layers come in ascending order.</summary>
public static class LayerEnumExtensions
{
    static readonly LayerEnum[] Layers = Enum.GetValues<LayerEnum>();

    public static bool HasLayerFlag(this LayerEnum value, int layerMask) => ((int)value & layerMask) != 0;

    public static bool HasLayerIndex(this LayerEnum value, int layer) => ((int)value & 1 << layer) != 0;

    public static bool ContainsBit(this LayerEnum value, LayerEnum layer) => (value & layer) != 0;

    public static bool ContainsBit(this int flag, int bit) => (flag & bit) != 0;

    public static LayerEnum Add(this LayerEnum value, LayerEnum layer) => value | layer;

    public static LayerEnum Remove(this LayerEnum value, LayerEnum layer) => value & ~layer;

    public static IEnumerator<LayerEnum> GetEnumerator(this LayerEnum value) => value.Members().GetEnumerator();

    /// <summary>Do the two masks begin with the same layers, as far as the shorter goes?</summary>
    public static bool ContainAllLayers(this LayerEnum value, LayerEnum mask) =>
        value == mask || value.Members().Zip(mask.Members()).All(pair => pair.First == pair.Second);

    /// <summary>Do the two masks have the same layer at the same place?</summary>
    public static bool ContainOnceLayer(this LayerEnum value, LayerEnum mask) =>
        value == mask || value.Members().Zip(mask.Members()).Any(pair => pair.First == pair.Second);

    static IEnumerable<LayerEnum> Members(this LayerEnum value) => Layers.Where(layer => value.ContainsBit(layer));
}
