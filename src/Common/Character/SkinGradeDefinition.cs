using Engine.Scenes;

namespace Pexa.Common.Character;

/// <summary>Names the object that holds all of one grade of a skin.</summary>
public sealed class SkinGradeDefinition : SceneBehaviour
{
    public SceneObject? GradeRoot;
}
