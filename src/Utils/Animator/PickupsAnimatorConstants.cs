using Engine.Animation;

namespace Pexa.Utils.Animator;

/// <summary>Parameters of the animator of held items.</summary>
public enum PickupsAnimatorValues
{
    Error,
    Opening,
    OpeningForFly,
}

/// <summary>Names of the layer and parameters of the animator of held items.</summary>
public sealed class PickupsAnimatorConstants
    : AnimatorVocabulary<PickupsAnimatorConstants, PickupsAnimatorValues>,
        IAnimatorNames
{
    public const string BaseLayerLayerName = "BaseLayer";
    public const int BaseLayerLayerInt = 0;
    public const string Opening = "Opening";
    public const string OpeningForFly = "Opening_ForFly";

    static ParameterType IAnimatorNames.TypeOf(string name) => ParameterType.Bool;
}
