using Engine.Scenes;

namespace Pexa.Common.Character;

/// <summary>Marks the scene object that holds everything of one grade of a skin.</summary>
public sealed class SkinGradeDefinition : SceneBehaviour
{
    public SceneObject? GradeRoot;
}
