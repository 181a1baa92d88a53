namespace Pexa.Common.Enums;

/// <summary>What an identity numbers.</summary>
public enum EntityType : byte { Undefined, Character, Equip, Team, MaxCount }

public enum PlayerMode : byte { Solo, Coop }

public enum RagdollMode { Knocked, Dead }

public enum TauntSoundPlayMode { MODE_2D, MODE_3D, MUTE }

public enum ItemProgressBarVisualType { Segmented, Continuous }
