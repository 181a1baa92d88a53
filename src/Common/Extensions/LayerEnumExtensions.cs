using static Pexa.EngineConstants;

namespace Pexa.Extensions;

/// <summary>Treats layer masks as sets. <c>foreach</c> over a mask returns its layers in ascending order.</summary>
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

    /// <summary>Whether the layers of both masks, in ascending order, are equal up to the length of the shorter
    /// list.</summary>
    public static bool ContainAllLayers(this LayerEnum value, LayerEnum mask) =>
        value == mask || value.Members().Zip(mask.Members()).All(pair => pair.First == pair.Second);

    /// <summary>Whether the layers of both masks, in ascending order, are equal at any index.</summary>
    public static bool ContainOnceLayer(this LayerEnum value, LayerEnum mask) =>
        value == mask || value.Members().Zip(mask.Members()).Any(pair => pair.First == pair.Second);

    static IEnumerable<LayerEnum> Members(this LayerEnum value) => Layers.Where(layer => value.ContainsBit(layer));
}
