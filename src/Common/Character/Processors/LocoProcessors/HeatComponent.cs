namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Heat builds up while the character keeps moving, and makes the character run faster.</summary>
[Sync]
public struct HeatComponent : IComponent
{
    [Sync(Quantization = 1000)]
    public float Heat;
}
