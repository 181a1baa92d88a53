using Engine.Entities;
using Pexa.Common.LevelManagement;

namespace Pexa.Local;

public struct LocalClientFlowSystemState : IComponent
{
    /// <summary>Stage for which the last level was loaded.</summary>
    public int LastGameStage;
    public LevelName LevelName;
}
