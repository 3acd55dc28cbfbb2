#pragma once
#include <string>

class Image;
class SceneObject;

// A place for a face in a golden disc, over the upper right corner of a button: somebody waits behind it. The disc is
// the face's parent.
Image& AddFaceDisc(SceneObject& button, std::string name);
