namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Builds up while the character keeps moving, and makes it faster.</summary>
[Sync]
public struct HeatComponent : IComponent
{
    [Sync(Quantization = 1000)]
    public float Heat;
}
