using Engine.Rendering;

namespace Engine.UI;

/// <summary>Makes sprites that have no file, such as pictures of models. It is called on the main thread.</summary>
public interface ISpriteMaker
{
    bool CanMake(string path);

    Sprite Make(string path);
}
